/*
 * Renders a map's JSON to a texture of the requested size. Take runs as a coroutine: it loads the
 * map into a fresh stage, aims the camera with LookAtMap, stretches the background with Fill,
 * strips the stage down to its visuals and shoots at the end of the frame. Picture stays null
 * until then, so read it only after the coroutine has finished.
 */
using System.Collections;
using Client.MapObjects;
using Client.Maps;
using Client.Presentation;
using Client.Ui;

namespace Client.MapEditor;

/// <summary>Builds a map aside, as it stands before a match begins, and takes its picture.</summary>
internal sealed class MapPhotographer(int width, int height, bool showWeapon, bool isOwn)
{
    /// <summary>Where no other camera looks.</summary>
    private static readonly Vector3 s_farAway = new(0, 1000, 1000);

    /// <summary>What lies in so much of a view can't be missed.</summary>
    private const float Middle = 0.8f;

    /// <summary>Null for a text that is no map.</summary>
    public Texture2D? Picture { get; private set; }

    /// <summary>A task.</summary>
    public IEnumerator Take(string json)
    {
        var stage = Template.Load("Map/Templates/Picture.template").Instantiate();
        var builder = stage.GetComponent<RuntimeSerialize>()!;
        var camera = stage.GetComponentInChildren<Camera>(true)!;
        var weapons = stage.transform.Find("WeaponSpawn")!.gameObject;
        weapons.SetActive(showWeapon);
        builder.LoadFromJson(json, isOwn);
        if (builder.CurrentSerializeMap is { } map)
        {
            // Without showWeapon the parent is inactive, so this search finds nothing.
            foreach (var point in weapons.GetComponentsInChildren<EditorWeaponSpawnPointTag>())
            {
                point.gameObject.SetActive(point.weapon_ids.Exists(static id => id >= 0));
            }
            // Both following calls compute the view's width from the aspect, so it must be set
            // first.
            camera.aspect = (float)width / height;
            LookAtMap(stage, camera, map);
            Fill(stage.GetComponentInChildren<SceneLevelBackwardsRenderer>()!.GetComponent<SpriteRenderer>()!, camera);
            // Reversed, because a component can't be destroyed while a later one still requires
            // it.
            foreach (var part in stage.GetComponentsInChildren<Component>(true).Reverse())
            {
                // EndlessPicture goes too: LookAtMap has already had it fill the view.
                if (part is not (Transform or Renderer or MeshFilter or Camera or ILook) || part is EndlessPicture)
                {
                    Object.DestroyImmediate(part);
                }
            }
            // The camera moves along as part of the stage. This comes last because LookAtMap
            // measures around the world's origin.
            stage.transform.position = s_farAway;
            yield return new WaitForEndOfFrame();
            Picture = camera.TakePicture(width, height);
        }
        Object.DestroyImmediate(stage);
    }

    /// <summary>From where ordinary levels are seen. Where nothing lies there, players begin somewhere else.</summary>
    internal static void LookAtMap(GameObject stage, Camera camera, Serializable.Map map)
    {
        // With an orthographic size of 10 and an aspect of 1.5, the view is 20 high and 30 wide,
        // so this box is 16 by 24.
        var view = new Bounds(Vector3.zero, new Vector3(1, 2 * camera.orthographicSize, 2 * camera.orthographicSize * camera.aspect) * Middle);
        if (!stage.GetComponentsInChildren<Collider>().Any(thing => !thing.isTrigger && thing.bounds.Intersects(view))
            && map.spawn.points.Count > 0)
        {
            var start = map.spawn.points.Select(static start => (Vector3)start).MinBy(static start => start.sqrMagnitude);
            // The view was centered on the origin, so the start's position also serves as the
            // camera's offset.
            var way = map.Edges?.Clamp(start, camera) ?? start;
            camera.transform.position += way;
            stage.GetComponentInChildren<EditorSerializeObjectsRoot>()!.Layers.OnCameraMove(way);
        }
        foreach (var scenery in stage.GetComponentsInChildren<EndlessPicture>())
        {
            scenery.Fill(camera);
        }
    }

    private static void Fill(SpriteRenderer background, Camera camera)
    {
        if (background.sprite.Alive() is { } sprite)
        {
            var view = new Vector2(2 * camera.orthographicSize * camera.aspect, 2 * camera.orthographicSize);
            var size = sprite.rect.size / sprite.pixelsPerUnit;
            background.transform.position = camera.transform.position with { x = background.transform.position.x };
            // The larger ratio covers both directions: a 30 by 20 view and a 12 by 10 sprite give
            // 2.5 and 2, so 2.5.
            background.transform.localScale = Vector3.one * Math.Max(view.x / size.x, view.y / size.y);
        }
    }
}
