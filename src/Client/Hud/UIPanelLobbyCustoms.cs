/*
 * Shows like and hate counts for a player-made map and sends the player's vote. Each loaded map
 * arrives through LevelSwitcher.MapLoaded at SyncCustom, which stores its id, resets the vote and
 * requests the counts; the reply reaches the texts through SyncLike. Both buttons share Vote,
 * which locks voting until the server has answered. Replies can outlast the map they were asked
 * for, so the reply handlers compare ids with _mapId before they change anything.
 */
using System.Globalization;
using Client.Core;
using Client.Data;
using Client.Match;
using Client.Net;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>Shows the votes for the map that is being played, if a player has made it, and lets players vote.</summary>
public sealed class UIPanelLobbyCustoms : SceneSingleton<UIPanelLobbyCustoms>
{
    private const string PlusOne = "+1";
    private const string OncePerDayHint = "每张地图每天只能点一次!";

    public Text? txt_like;
    public Text? txt_hate;
    public Text? like_plus1;
    public Text? hate_plus1;

    private GameObject? _content;
    private bool _hasVoted;
    private long _mapId;
    private long _currentLike;
    private long _currentHate;

    /// <summary>Shows the votes for a map; 0 hides the panel.</summary>
    public static void SyncCustom(long uuid)
    {
        if (ins is not { } panel)
        {
            return;
        }
        panel._hasVoted = false;
        panel.SetVisible(uuid > 0);
        if (uuid > 0)
        {
            // Has to be set before the reply comes, since SyncLike drops counts whose id differs
            // from it.
            panel._mapId = uuid;
            RpcClient.ins.SendRequest("map", "map_info_public", $"uuid:{Format(uuid)},", panel.OnCountsReceived);
        }
    }

    public void SetVisible(bool visible)
    {
        if (_content != null)
        {
            _content.SetActive(visible);
        }
        if (!visible)
        {
            SetText(txt_like, "");
            SetText(txt_hate, "");
            (_currentLike, _currentHate, _hasVoted) = (0, 0, false);
        }
    }

    /// <summary>Shows the numbers of votes, unless they come late and belong to another map.</summary>
    public void SyncLike(long uuid, long like, long hate)
    {
        if (uuid == _mapId)
        {
            (_currentLike, _currentHate) = (like, hate);
            SetText(txt_like, like > 0 ? Utils.GetMapInfoLikeShowString(like) : "");
            SetText(txt_hate, hate > 0 ? Utils.GetMapInfoLikeShowString(hate) : "");
        }
    }

    /// <summary>
    /// The increment comes first, so add returns the new total: 41 likes become 42, and 42 is
    /// displayed.
    /// </summary>
    public void OnClickLike() => Vote("map", "request_map_info_like", txt_like, like_plus1, () => ++_currentLike);

    public void OnClickHate() => Vote("rpc", "request_map_info_hate", txt_hate, hate_plus1, () => ++_currentHate);

    protected override void Awake()
    {
        base.Awake();
        LevelSwitcher.MapLoaded += SyncCustom;
        // Only this child is switched on and off, so the panel's own object stays active while its
        // content is hidden. Without a child, SetVisible changes just the texts and the vote
        // state.
        _content = transform.childCount > 0 ? transform.GetChild(0).gameObject : null;
        SetVisible(false);
        // Comes after SetVisible(false), which would blank these texts again.
        SetText(txt_like, Utils.GetMapInfoLikeShowString(0));
        SetText(txt_hate, Utils.GetMapInfoLikeShowString(0));
        HidePlusOne();
    }

    protected override void OnDestroy()
    {
        LevelSwitcher.MapLoaded -= SyncCustom;
        base.OnDestroy();
    }

    private static string Format(long number) => number.ToString(CultureInfo.InvariantCulture);

    private static void SetText(Text? text, string value)
    {
        if (text != null)
        {
            text.text = value;
        }
    }

    private void Vote(string service, string method, Text? count, Text? plus, Func<long> add)
    {
        if (_hasVoted)
        {
            UIPopMsg.ShowHint(OncePerDayHint);
            return;
        }
        // Set before the request goes out, so that a second click while the reply is pending shows
        // the hint instead of sending another vote.
        _hasVoted = true;
        var votedMap = _mapId;
        RpcClient.ins.SendRequest(service, method, $"who:{StaticData.uuid},uuid:{Format(_mapId)},", reply =>
        {
            // The panel may be destroyed or show another map by now; returning here leaves the new
            // map's _hasVoted as it is.
            if (this == null || votedMap != _mapId)
            {
                return;
            }
            // Without a reply the player can vote again.
            _hasVoted = reply.ok && count != null;
            if (!_hasVoted)
            {
                return;
            }
            // Any other result keeps _hasVoted true and never runs add, so a refused vote leaves
            // the count unchanged.
            if (Json.Decode(reply.protocol!.Json)["ret"] == "ok")
            {
                SetText(plus, PlusOne);
                SetText(count, Utils.GetMapInfoLikeShowString(add()));
                Base.Events.ins.FireLua("uib", "MAP_JUDGED", Format(votedMap), _currentLike);
                // Drops a pending hide from an earlier vote, which would otherwise cut this +1
                // short.
                CancelInvoke();
                Invoke(nameof(HidePlusOne), 1);
            }
            else
            {
                // The panel forgets the player's vote when the level restarts; the server doesn't.
                UIPopMsg.ShowHint(OncePerDayHint);
            }
        });
    }

    private void OnCountsReceived(RpcRespone reply)
    {
        // The order matters: the JSON is decoded only once the reply is known to be ok.
        if (this != null && reply.ok && Json.Decode(reply.protocol!.Json) is var counts && counts["ret"] == "ok")
        {
            SyncLike(counts.GetLong("uuid"), counts.GetLong("like"), counts.GetLong("hate"));
        }
    }

    private void HidePlusOne()
    {
        SetText(like_plus1, "");
        SetText(hate_plus1, "");
    }
}
