using Client.Core;
using Client.Data;
using Client.Match;
using Client.Multiplayer;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>The button that opens the settings over a match.</summary>
public sealed class UIBattleSetting : SceneSingleton<UIBattleSetting>
{
    public void OnClick()
    {
        // Whether players have created the room, a value that the panel ignores, and the room's number.
        object[] roomArguments = MatchSetup.CurrentMode.HasCustomRooms ? [true, false, GameMgr.ins?.Setup.ServerRoom ?? ""] : [false, false];
        // 3 is the layer of menus, and true stands for a match.
        Base.Events.ins.FireLua("UI", "Show", ["UIPanelSettings2", 3, true, .. roomArguments]);
    }

    /// <summary>When no other client takes part, the scripts handle the back key.</summary>
    protected override void Update()
    {
        if (Input.backKeyUp && !IBattleConnection.Live.IsAlone)
        {
            OnClick();
        }
    }

    protected override void Start() => GetComponent<Button>()?.onClick?.AddListener(OnClick);
}
