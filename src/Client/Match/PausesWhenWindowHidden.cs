using Client.Core;
using Client.Multiplayer;

namespace Client.Match;

/// <summary>Pauses the match while the game's window is hidden, unless other clients take part.</summary>
public sealed class PausesWhenWindowHidden : ScriptBehaviour
{
    private bool _isPaused;

    protected override void Update()
    {
        // In each frame, not only when the window gets hidden: a match may start later.
        var shouldPause = Application.isPaused && IBattleConnection.Live.IsAlone;
        if (shouldPause == _isPaused)
        {
            return;
        }
        _isPaused = shouldPause;
        if (shouldPause)
        {
            GameSpeed.Hold(this, 0);
        }
        else
        {
            GameSpeed.Release(this);
        }
    }

    protected override void OnDestroy() => GameSpeed.Release(this);
}
