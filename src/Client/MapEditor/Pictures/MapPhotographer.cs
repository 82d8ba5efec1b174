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
        if (builder.CurrentSerializeMap is not null)
        {
            foreach (var point in weapons.GetComponentsInChildren<EditorWeaponSpawnPointTag>())
            {
                point.gameObject.SetActive(point.weapon_ids.Exists(static id => id >= 0));
            }
            camera.aspect = (float)width / height;
            Fill(stage.GetComponentInChildren<SceneLevelBackwardsRenderer>()!.GetComponent<SpriteRenderer>()!, camera);
            foreach (var part in stage.GetComponentsInChildren<Component>(true).Reverse())
            {
                if (part is not (Transform or Renderer or MeshFilter or Camera or ILook) || part is EndlessPicture)
                {
                    Object.DestroyImmediate(part);
                }
            }
            stage.transform.position = s_farAway;
            yield return new WaitForEndOfFrame();
            Picture = camera.TakePicture(width, height);
        }
        Object.DestroyImmediate(stage);
    }

    private static void Fill(SpriteRenderer background, Camera camera)
    {
        if (background.sprite.Alive() is { } sprite)
        {
            var view = new Vector2(2 * camera.orthographicSize * camera.aspect, 2 * camera.orthographicSize);
            var size = sprite.rect.size / sprite.pixelsPerUnit;
            background.transform.localScale = Vector3.one * Math.Max(view.x / size.x, view.y / size.y);
        }
    }
}
