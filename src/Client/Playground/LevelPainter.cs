/*
 * Photographs every configured level in turn, whether or not a picture exists, and saves it as a
 * JPEG. Build adds the component and Start runs PaintAll as a coroutine, which waits for loading,
 * a short warm-up and unloading. Fighters are added after a level has loaded and destroyed before
 * it is unloaded, so none remain for the next picture.
 */
using System.Collections;
using Client.Data;
using Client.MapObjects;
using Client.Presentation;
using Server;

namespace Client.Playground;

/// <summary>Takes the levels' pictures for the menus, with a few fighters in each. Run it when a level looks different: ./play --scene levelpictures.</summary>
internal sealed class LevelPainter : ScriptBehaviour
{
    private const int Width = 480;
    private const int Height = 270;
    private const float Warmup = 1.3f;

    [PlaygroundScene("levelpictures", "Writes the menus' pictures of all levels into the content folder, and ends.")]
    private static void Build()
    {
        ResourcesMgr.Ensure();
        new GameObject("Painter").AddComponent<LevelPainter>();
    }

    protected override void Start() => StartCoroutine(PaintAll());

    private static IEnumerator PaintAll()
    {
        var camera = BattleCamera.Create();
        camera.orthographicSize = 8.6f;
        camera.targetTexture = new RenderTexture(Width, Height);
        foreach (var scene in ConfigLoader.ins!.GetConfig<ConfigScene>()!.Levels)
        {
            yield return SceneMgr.LoadLevelAdditiveAsync(scene.name);
            var map = SceneLevelInfo.GetLatestMapInfo()!;
            var places = map.GetComponentInChildren<MapObjects.EditorSpawnPointsRoot>()!.transform;
            // ToList adds the fighters at once and keeps them for the clean-up below. The first
            // four spawn points are used, with each fighter placed 0.3 above its point.
            var cast = places.Cast<Transform>().Take(4).Select((place, seat) => Fighters.Add(place.position + Vector3.up * 0.3f, seat)).ToList();
            // A race is framed at its fourth spawn point, so it needs at least four; other levels
            // are framed at z = 0.
            var isRace = scene.kind == LevelKind.Race;
            // Races begin at an end of the level.
            camera.transform.position = new Vector3(camera.transform.position.x, 0, isRace ? places.GetChild(3).position.z : 0);
            if (isRace)
            {
                map.GetComponentInChildren<SceneLevelBackwardsRenderer>()?.CarryAlong(camera.transform);
            }
            // Gives the level and its fighters time to run before the camera takes the picture.
            yield return new WaitForSeconds(Warmup);
            camera.Render();
            PictureFile.Save(camera.targetTexture, $"UI/Levels/{scene.name}.jpg");
            cast.ForEach(static fighter => Destroy(fighter.gameObject));
            yield return SceneMgr.UnloadLevel(scene.name);
        }
        Application.Quit();
    }
}
