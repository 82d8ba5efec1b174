using Client.Core;
using Client.Data;
using Client.Match;

namespace Client.Ui;

/// <summary>Asks before the player leaves the lobby; its first child is the dialog.</summary>
public sealed class ConfirmQuitLobby : SceneSingleton<ConfirmQuitLobby>
{
    private GameObject? _child;

    /// <summary>Opens the dialog.</summary>
    public static void Quit() => ins?._child.Alive()?.SetActive(true);

    /// <summary>Sends the id of the played map to the scripts, and returns to town.</summary>
    public void OnClickYes()
    {
        if (GameMgr.ins is { } match)
        {
            Base.Events.ins.FireLua("game", "quit", match.GetCurrentCustomId());
        }
        SceneMgr.LoadLevel("GameLogin");
    }

    public void OnClickNo() => _child.Alive()?.SetActive(false);

    protected override void Start()
    {
        _child = transform.childCount > 0 ? transform.GetChild(0).gameObject : null;
        OnClickNo();
    }
}
