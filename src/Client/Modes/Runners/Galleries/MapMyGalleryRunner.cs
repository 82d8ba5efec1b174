using System.Collections;
using System.Globalization;
using Client.Core;
using Client.Data;
using Client.Net;

namespace Client.Modes;

/// <summary>Plays the maps that the player has published, from the first to the last, and then again.</summary>
public sealed class MapMyGalleryRunner : GalleryRunner
{
    private static readonly List<long> s_ids = [];
    private static string? s_owner;
    private static int s_index;

    protected override string MainScene => "MapMyGallery";

    protected override long Current => s_ids.Count == 0 ? 0 : s_ids[s_index % s_ids.Count];

    /// <summary>Includes the name of the server (<see cref="ServerAddress.ContactedName"/>), since all servers number their accounts in the same way.</summary>
    private static string Owner => $"{StaticData.uuid} {ServerAddress.ContactedName}";

    /// <summary>Goes on to the next map. Without a list, none has been played yet.</summary>
    protected override void Next() => s_index += s_ids.Count > 0 ? 1 : 0;

    /// <summary>Called when a map has been added or removed: the next visit begins with the newest.</summary>
    public static void StartWithNewest()
    {
        s_ids.Clear();
        (s_owner, s_index) = (Owner, -1);
    }

    /// <summary>Parses the server's list, in which each id is followed by a comma.</summary>
    public static IEnumerable<long> Read(string list) => list.Split(',')[..^1]
        .Select(static id => long.TryParse(id, CultureInfo.InvariantCulture, out var number) ? number : 0).TakeWhile(static id => id > 0).Distinct();

    protected override void Awake()
    {
        base.Awake();
        // The list is requested again for another account, and after the last map, when there may be new ones.
        if (s_owner != Owner || s_index >= s_ids.Count)
        {
            s_index = s_owner == Owner ? s_index : 0;
            s_ids.Clear();
        }
        s_owner = Owner;
    }

    protected override IEnumerator Choose()
    {
        while (s_ids.Count == 0)
        {
            var hasSucceeded = false;
            RpcClient.ins.TryCheckConnection();
            for (var start = Time.realtimeSinceStartup; StaticData.luuid <= 0 && Time.realtimeSinceStartup - start < ReconnectTimeout;)
            {
                yield return null;
            }
            // Without an account, the server would list the maps that come with the game.
            s_owner = Owner;
            yield return StaticData.luuid <= 0 ? null : SendRequest("map_info_my_gallery_all", $"uuid:{StaticData.uuid},", answer =>
            {
                hasSucceeded = answer.ok;
                s_ids.AddRange(answer.ok ? Read(answer.protocol!.Json) : []);
            });
            if (hasSucceeded)
            {
                if (s_ids.Count == 0)
                {
                    s_index = 0;
                    Leave("当前没有地图快去创建把!", WorkshopScene);
                    yield break;
                }
                // -1 is the newest.
                s_index = (s_index + s_ids.Count) % s_ids.Count;
                yield break;
            }
            bool? again = null;
            if (UICommonDialog.ins is not { } dialog)
            {
                yield break;
            }
            // Hides the notice that something is being loaded, which would cover the question.
            ShowWaitingNotice(false);
            dialog.ShowYesNo("网络错误是否重试?", () => again = true, () => again = false, "确定", "取消", () => again = false, DialogTitle);
            while (again is null)
            {
                yield return null;
            }
            if (again == false)
            {
                SceneMgr.LoadLevel(WorkshopScene);
                yield break;
            }
            ShowWaitingNotice(true);
        }
    }
}
