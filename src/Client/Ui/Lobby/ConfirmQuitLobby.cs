/*
 * Holds the question hidden from Start until the static Quit shows it through the current
 * instance. No hides it again, while Yes reports the quit to the scripts and loads the login
 * scene.
 */
using Client.App;
using Client.Match;

namespace Client.Ui;

/// <summary>Asks before the player leaves the lobby; its first child is the question.</summary>
public sealed class ConfirmQuitLobby : ScriptBehaviour
{
    private static ConfirmQuitLobby? s_ins;

    private GameObject? child;

    public static ConfirmQuitLobby? ins => s_ins == null ? null : s_ins;

    public static void Quit() => ins?.child?.SetActive(true);

    public void OnClickYes()
    {
        // Without a match there is no id to report, and only the scene changes.
        if (GameMgr.ins is { } match)
        {
            Base.Events.ins.FireLua("game", "quit", match.GetCurrentCustomId());
        }
        SceneMgr.LoadLevel("GameLogin");
    }

    public void OnClickNo() => child?.SetActive(false);

    protected override void Start()
    {
        s_ins = this;
        child = transform.childCount > 0 ? transform.GetChild(0).gameObject : null;
        OnClickNo();
    }

    protected override void OnDestroy() => s_ins = null;
}
