using Client.Core;
using Client.Data;
using Client.Links;
using Client.Match;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>The key that opens the settings over a match.</summary>
public sealed class UIBattleSetting : SceneSingleton<UIBattleSetting>
{
    public void OnClick()
    {
        var isCreated = MatchTicket.Played.IsCreated;
        Base.Events.ins.FireLua("UI", "Show", "UIPanelSettings2", 3, true, isCreated, false, isCreated ? GameMgr.ins?.Ticket.Room?.Vid ?? "" : "");
    }

    /// <summary>Alone, the back key is for the scripts.</summary>
    protected override void Update()
    {
        if (Input.backKeyUp && !IBattleLink.Live.IsAlone)
        {
            OnClick();
        }
    }

    protected override void Start() => GetComponent<Button>()?.onClick?.AddListener(OnClick);
}
