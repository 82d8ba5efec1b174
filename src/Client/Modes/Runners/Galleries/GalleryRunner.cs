using System.Collections;
using System.Globalization;
using Client.Core;
using Client.Data;
using Client.Hud;
using Client.Net;

namespace Client.Modes;

/// <summary>
/// Plays published maps one after another. If the server is slow, or a map is missing or broken, the next one is tried. After some attempts the player can
/// leave.
/// </summary>
public abstract class GalleryRunner : MapRunner
{
    protected const string EntryScene = "MapEditorEntry";
    protected const string Title = "提示";

    private const int MaxAttempts = 5;

    /// <summary>Real seconds to wait for a lost connection to be restored.</summary>
    protected const float ReconnectTimeout = 10;

    /// <summary>The map to play. It outlives the scene, which is loaded again after each death.</summary>
    protected abstract long Current { get; }

    /// <summary>The id of the map.</summary>
    public string ShownId => Current.ToString(CultureInfo.InvariantCulture);

    /// <summary>Selects another map.</summary>
    protected abstract void Next();

    /// <summary>A coroutine that determines the current map if it isn't known. If it is 0 afterwards, there is none and the player has been notified.</summary>
    protected abstract IEnumerator Choose();

    /// <summary>A coroutine that sends a request. If the connection is lost, it first waits a while for it to be restored.</summary>
    protected static IEnumerator SendRequest(string method, string body, Action<RpcRespone> reply)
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
        reply(answer);
    }

    protected static void Leave(string text, string scene)
    {
        if (UICommonDialog.ins is { } dialog)
        {
            dialog.ShowOK(text, () => SceneMgr.LoadLevel(scene), Title);
        }
        else
        {
            SceneMgr.LoadLevel(scene);
        }
    }

    /// <summary>Players who come in, or want another map, get the next one. After a death or a finished run they get the same one again.</summary>
    protected override void Awake()
    {
        if (MatchSetup.WithoutRoom.MapId != ShownId)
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
            yield return Fetch(ShownId);
            if (MapJson.Length > 0)
            {
                yield return LoadMap(FirstSlot);
                if (HasLevel)
                {
                    UIPanelLobbyCustoms.SyncCustom(Current);
                    UIPanelGalleryMenu.Sync(ShownId, mgr.topSceneLevelInfo!.CurrentSerializeMap!);
                    yield break;
                }
            }
            UIPopMsg.Show("That map won't open. Here comes the next one");
            Next();
        }
        Leave("网络,请求失败!请稍后重试", "GameLogin");
    }
}
