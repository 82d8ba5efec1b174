/*
 * Loads levels one after another, fills them with fighters and snakes, and writes a JPEG for those
 * that have no image file yet. Build adds the component, whose Start runs RenderAll as a
 * coroutine, because loading, warming up and unloading take several frames. For each level it
 * renders, GetStartView or GetCheckpointView supplies the fighters' places and the centre of the
 * view. The actors are destroyed and the level is unloaded before the next one loads, and the
 * application quits at the end.
 */
using System.Collections;
using Client.Data;
using Client.MapObjects;
using Client.Presentation;
using Server;

namespace Client.Playground;

/// <summary>Renders the levels' missing images for the menus, with a few fighters in each. When a level has changed, delete its old image first.</summary>
internal sealed class LevelImageRenderer : ScriptBehaviour
{
    private const int Width = 480;
    private const int Height = 270;
    private const float WarmupSeconds = 1.3f;

    [PlaygroundScene("levelpictures", "Writes missing menu images of levels into the content folder, and exits.")]
    private static void Build()
    {
        ResourcesMgr.EnsureLoaders();
        new GameObject("Painter").AddComponent<LevelImageRenderer>();
    }

    protected override void Start() => StartCoroutine(RenderAll());

    private static IEnumerator RenderAll()
    {
        var camera = PlaygroundCamera.Create();
        camera.orthographicSize = 8.6f;
        camera.targetTexture = new RenderTexture(Width, Height);
        foreach (var scene in ConfigLoader.ins!.GetConfig<ConfigScene>()!.Levels)
        {
            var imagePath = $"UI/Levels/{scene.name}.jpg";
            // Checked before loading, so a level that has its image costs next to no time.
            if (ContentFiles.Exists(imagePath))
            {
                continue;
            }
            yield return SceneMgr.LoadLevelAdditiveAsync(scene.name);
            var map = SceneLevelInfo.GetLatestMapInfo()!;
            var (spawnPoints, middle) = scene.kind == LevelKind.Race ? GetCheckpointView(map) : GetStartView(map);
            // ToList runs Fighters.Add right here; a lazy query would add the fighters again
            // whenever it was enumerated.
            var actors = spawnPoints.Select(static (point, index) => Fighters.Add(point, index).gameObject).ToList();
            actors.AddRange(map.GetComponentsInChildren<SnakeSpawnPoint>().Select(static hole => SpawnSnake(hole.transform.position)));
            // The camera keeps its own x, the distance from which it looks at the level, and takes
            // y and z from the view.
            camera.transform.position = middle with { x = camera.transform.position.x };
            // Zero is what GetStartView returns for a level without expansion. For a view
            // elsewhere, the background is told to follow the camera.
            if (middle != Vector3.zero)
            {
                map.GetComponentInChildren<SceneLevelBackwardsRenderer>()?.FollowCamera(camera.transform);
            }
            yield return new WaitForSeconds(WarmupSeconds);
            camera.Render();
            ContentImageWriter.Save(camera.targetTexture, imagePath);
            actors.ForEach(static actor => Destroy(actor));
            yield return SceneMgr.UnloadLevel(scene.name);
        }
        Application.Quit();
    }

    /// <summary>Shows an extended level around its start, and any other around its middle, which is at zero.</summary>
    private static (IEnumerable<Vector3> Fighters, Vector3 View) GetStartView(SceneLevelInfo map)
    {
        var spawnPoints = map.GetComponentInChildren<EditorSpawnPointsRoot>()!.transform;
        // An extended level is centred on the z of its third spawn point, so it needs at least
        // three of them.
        return (spawnPoints.Cast<Transform>().Take(4).Select(static point => point.position + Vector3.up * 0.3f),
            map.CurrentSerializeMap!.map_expansion is null ? Vector3.zero : new Vector3(0, 0, spawnPoints.GetChild(2).position.z));
    }

    /// <summary>Shows a race around the checkpoint in its middle.</summary>
    private static (IEnumerable<Vector3> Fighters, Vector3 View) GetCheckpointView(SceneLevelInfo map)
    {
        var points = map.GetComponentsInChildren<SyncMapObjectParkourRevivePoint>().Select(static point => point.transform.position)
            .OrderBy(static position => position.z).ToArray();
        // Five checkpoints give index 2, and so do four, which is the later of the middle two.
        // There must be at least one.
        var middle = points[points.Length / 2];
        // The fighters stand 1.6 apart around the checkpoint, at z offsets of 2.4, 0.8, -0.8 and
        // -2.4.
        return (Enumerable.Range(0, 4).Select(i => middle + new Vector3(0, 1, 2.4f - 1.6f * i)), new Vector3(0, middle.y + 2, middle.z));
    }

    private static GameObject SpawnSnake(Vector3 hole)
    {
        var snake = Instantiate(OldResLoader.ins!.Load("Templates/Game/Snake")!, hole, Quaternion.identity);
        snake.SetActive(true);
        return snake;
    }
}
