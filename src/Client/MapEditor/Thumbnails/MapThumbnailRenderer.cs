using System.Collections;
using Client.MapObjects;
using Client.Maps;
using Client.Presentation;
using Client.Ui;

namespace Client.MapEditor;

/// <summary>Renders a preview of a map. The map is built out of sight, in the state in which a match begins.</summary>
/// <param name="isOwn">Whether the player has built the map on this computer.</param>
internal sealed class MapThumbnailRenderer(int width, int height, bool showWeapon, bool isOwn)
{
    /// <summary>Outside the view of all other cameras.</summary>
    private static readonly Vector3 s_hiddenPosition = new(0, 1000, 1000);

    /// <summary>The central part of the view, in which objects are easy to see.</summary>
    private const float CentralPart = 0.8f;

    /// <summary>Null until the map is rendered, and if the text isn't a map.</summary>
    public Texture2D? Result { get; private set; }

    /// <summary>A coroutine.</summary>
    public IEnumerator Render(string json)
    {
        var stage = Template.Load("Map/Templates/Picture.template").Instantiate();
        try
        {
            var builder = stage.GetComponent<RuntimeSerialize>()!;
            var camera = stage.GetComponentInChildren<Camera>(true)!;
            var weapons = stage.transform.Find("WeaponSpawn")!.gameObject;
            weapons.SetActive(showWeapon);
            builder.LoadFromJson(json, isOwn);
            if (builder.CurrentSerializeMap is { } map)
            {
                foreach (var point in weapons.GetComponentsInChildren<EditorWeaponSpawnPointTag>())
                {
                    point.gameObject.SetActive(point.weapon_ids.Exists(static id => id >= 0));
                }
                camera.aspect = (float)width / height;
                FrameMap(stage, camera, map);
                Fill(stage.GetComponentInChildren<SceneLevelBackwardsRenderer>()!.GetComponent<SpriteRenderer>()!, camera);
                foreach (var part in stage.GetComponentsInChildren<Component>(true).Reverse())
                {
                    if (part is not (Transform or Renderer or MeshFilter or Camera or IVisualOnly) || part is EndlessPicture)
                    {
                        Object.DestroyImmediate(part);
                    }
                }
                stage.transform.position = s_hiddenPosition;
                yield return new WaitForEndOfFrame();
                Result = camera.RenderImage(width, height);
            }
        }
        finally
        {
            Object.DestroyImmediate(stage);
        }
    }

    /// <summary>Moves the camera to a start point if it sees nothing solid from its place in ordinary levels. Endless scenery fills its view.</summary>
    internal static void FrameMap(GameObject stage, Camera camera, Serializable.Map map)
    {
        var view = new Bounds(Vector3.zero, new Vector3(1, 2 * camera.orthographicSize, 2 * camera.orthographicSize * camera.aspect) * CentralPart);
        if (!stage.GetComponentsInChildren<Collider>().Any(collider => !collider.isTrigger && collider.bounds.Intersects(view))
            && map.spawn.points.Count > 0)
        {
            var start = map.spawn.points.Select(static start => (Vector3)start).MinBy(static start => start.sqrMagnitude);
            var position = map.Edges?.Clamp(start, camera) ?? start;
            camera.transform.position += position;
            stage.GetComponentInChildren<EditorSerializeObjectsRoot>()!.Layers.OnCameraMove(position);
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
            background.transform.localScale = Vector3.one * Math.Max(view.x / size.x, view.y / size.y);
        }
    }
}
