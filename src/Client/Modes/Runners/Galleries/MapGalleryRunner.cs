using System.Collections;

namespace Client.Modes;

/// <summary>Plays the maps of the public gallery; the server chooses each.</summary>
public sealed class MapGalleryRunner : GalleryRunner
{
    private static long s_current;

    protected override string MainScene => "MapGallery";

    protected override long Current => s_current;

    // Choose then requests another map.
    protected override void Next() => s_current = 0;

    // The 88 means nothing: it is the same in every request.
    protected override IEnumerator Choose() => s_current > 0 ? NoWait() : SendRequest("map_info_gallery_one", "uuid:88,", static answer =>
    {
        var map = Json.Decode(answer.ok ? answer.protocol!.Json : "");
        if (map["msg"] == "none")
        {
            Leave("当前暂无地图!", WorkshopScene);
        }
        else if (map["ret"] == "ok" && map.GetLong("uuid") is > 0 and var id)
        {
            s_current = id;
        }
        else
        {
            Leave("网络,请求失败!请稍后重试", "GameLogin");
        }
    });

    private static IEnumerator NoWait()
    {
        yield break;
    }
}
