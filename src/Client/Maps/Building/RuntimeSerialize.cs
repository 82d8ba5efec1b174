using System.Globalization;
using Client.Data;
using Client.MapObjects;
using Client.Presentation;

namespace Client.Maps;

/// <summary>
/// Builds one map into the level that it stands on, and keeps the document for those who ask what kind of level it is. It builds once: a
/// second map needs a fresh level.
/// </summary>
public sealed class RuntimeSerialize : ScriptBehaviour
{
    /// <summary>Null until a map is built.</summary>
    public Serializable.Map? CurrentSerializeMap { get; private set; }

    public bool loaded { get; private set; }

    /// <summary>Builds a map from the server by its id.</summary>
    public void Load(long customs)
    {
        if (loaded)
        {
            return;
        }
        if (customs <= 0)
        {
            loaded = true;
            Debug.LogError("can not find curstom id=" + customs);
            return;
        }
        LoadFromJson(Serializable.LoadFromFile(customs.ToString(CultureInfo.InvariantCulture) + ".json"));
    }

    /// <summary>A text that is no map builds nothing and leaves one line in the log.</summary>
    public void LoadFromJson(string json)
    {
        if (loaded)
        {
            return;
        }
        loaded = true;
        Serializable.Map? map;
        try
        {
            map = Serializable.Map.FromJson(json);
            _ = MapVersions.IsNewMapVersion(map?.version ?? "");
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            Debug.LogError("The map can't be played. " + e.Message);
            return;
        }
        if (map is null)
        {
            return;
        }
        foreach (var part in GetComponentsInChildren<EditorSerializeBase>())
        {
            part.DeSerializeObject(map);
        }
        CurrentSerializeMap = map;
        LoadBackGround(map.theme);
    }

    /// <summary>Shows the picture of a theme behind the level, and its effect where the machine can afford it.</summary>
    public void LoadBackGround(int theme)
    {
        var background = GetComponentInChildren<SceneLevelBackwardsRenderer>();
        var sprite = background == null ? null : background.GetComponent<SpriteRenderer>();
        var loader = MapLoader.ins;
        if (background == null || sprite == null || loader == null || loader.LoadEdotorImageThemeBgV1(theme) is not { } picture)
        {
            return;
        }
        sprite.sprite = Sprite.Create(picture, new Rect(0, 0, picture.width, picture.height), new Vector2(0.5f, 0.5f));
        background.SetScale(true);
        if (DevConfig.MemoryOrCpuUseageTypeIsTie)
        {
            return;
        }
        DestroyImmediate(background.transform.Find("BgEffect")?.gameObject);
        var hasOwnEffect = MapEditorConfig.GetNeedBgEffect(theme);
        background.SetDefaultBgEffect(!hasOwnEffect);
        if (hasOwnEffect && loader.LoadBgEffectV1(theme) is { } template)
        {
            var effect = Instantiate(template, background.transform);
            effect.name = "BgEffect";
            effect.transform.localPosition = Vector3.zero;
        }
    }
}
