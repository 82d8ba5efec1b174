using System.Collections;
using System.Globalization;
using Client.Core;
using Client.Data;
using Client.Hud;
using Client.Net;

namespace Client.Modes;

/// <summary>
/// Runs maps of the gallery, where players publish them, one after another. If a map is missing or broken, or takes too long to download, the next one
/// is tried. After some failed attempts the player returns to the town.
/// </summary>
public abstract class GalleryRunner : MapRunner
{
    protected const string WorkshopScene = "MapEditorEntry";
    protected const string DialogTitle = "提示";

    private const int MaxAttempts = 5;

    /// <summary>Real seconds to wait for a lost connection to be restored.</summary>
    protected const float ReconnectTimeout = 10;

    /// <summary>The id of the map to play; 0 if none is chosen yet. It outlives the scene, which is loaded again for each try.</summary>
    protected abstract long Current { get; }

    /// <summary>The same id as text.</summary>
    public string MapId => Current.ToString(CultureInfo.InvariantCulture);

    /// <summary>Goes on to another map; which one may be left to <see cref="Choose"/>.</summary>
    protected abstract void Next();

    /// <summary>A coroutine that chooses a map if none is chosen yet. If it fails, the id stays 0, and the player has been notified.</summary>
    protected abstract IEnumerator Choose();

    /// <summary>A coroutine that sends a request. Before that, it waits a while for a lost connection to be restored.</summary>
    protected static IEnumerator SendRequest(string method, string body, Action<RpcRespone> onAnswer)
    {
        RpcClient.ins.TryCheckConnection();
        for (var start = Time.realtimeSinceStartup; !RpcClient.ins.IsConnected() && Time.realtimeSinceStartup - start < ReconnectTimeout;)
        {
            yield return null;
        }
        RpcRespone? answer = null;
        RpcClient.ins.SendRequest("map", method, body, response => answer = response);
        while (answer is null)
        {
            yield return null;
        }
        onAnswer(answer);
    }

    protected static void Leave(string text, string scene)
    {
        if (UICommonDialog.ins is { } dialog)
        {
            dialog.ShowOK(text, () => SceneMgr.LoadLevel(scene), DialogTitle);
        }
        else
        {
            SceneMgr.LoadLevel(scene);
        }
    }

    /// <summary>Players who enter the gallery, or want another map, get the next one. After a death or a finished race they get the same one again.</summary>
    protected override void Awake()
    {
        if (MatchSetup.ForScenesWithoutRoom.MapId != MapId)
        {
            Next();
        }
    }

    protected sealed override IEnumerator OpenMap()
    {
        for (var i = 0; i < MaxAttempts; i++)
        {
            yield return Choose();
            if (Current <= 0)
            {
                yield break;
            }
            yield return Fetch(MapId);
            if (MapJson.Length > 0)
            {
                yield return LoadMap(MapScene1);
                if (HasLevel)
                {
                    UIPanelLobbyCustoms.SyncCustom(Current);
                    UIPanelGalleryMenu.Sync(MapId, mgr.topSceneLevelInfo!.CurrentSerializeMap!);
                    yield break;
                }
            }
            UIPopMsg.Show("That map won't open. Here comes the next one");
            Next();
        }
        Leave("网络,请求失败!请稍后重试", "GameLogin");
    }
}
