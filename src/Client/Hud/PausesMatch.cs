using Client.Core;
using Client.Match;
using Client.Multiplayer;

namespace Client.Hud;

/// <summary>Pauses the match while the panel with this component is open, unless other clients take part.</summary>
public sealed class PausesMatch : ScriptBehaviour
{
    protected override void OnEnable()
    {
        if (GameMgr.ins is not null && IBattleConnection.Live.IsAlone)
        {
            GameSpeed.Hold(this, 0);
        }
    }

    protected override void OnDisable() => GameSpeed.Release(this);
}
