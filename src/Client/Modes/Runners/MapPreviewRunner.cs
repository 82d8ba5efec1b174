using System.Collections;
using Client.Net;
using Client.Scenes;

namespace Client.Modes;

/// <summary>One published map, which the scripts have chosen by its id.</summary>
public sealed class MapPreviewRunner : MapRunner
{
    private string _json = "";

    /// <summary>It outlives the scene, so that one can try again.</summary>
    public static string map_preview_uuid { get; set; } = "";

    protected override string MainScene => "MapPreview";

    protected override string MapJson => _json;

    /// <summary>A map without an id is none.</summary>
    public static void GoMapPreview(string? uuid)
    {
        if (!string.IsNullOrEmpty(uuid))
        {
            map_preview_uuid = uuid;
            SceneMgr.LoadLevel("MapPreview");
        }
    }

    protected override IEnumerator OpenMap()
    {
        yield return MapHttpTask.Download(map_preview_uuid, json => _json = json, null, true);
        yield return base.OpenMap();
    }
}
