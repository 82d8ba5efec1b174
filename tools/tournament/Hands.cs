using Client.Ai;
using Client.Match;
using Client.Player;

namespace Tournament;

/// <summary>Plays for the player of this machine.</summary>
public sealed class Hands
{
    private AISystem? _mind;

    /// <summary>Once a frame. Each level begins with a fresh mind.</summary>
    public void Move()
    {
        if (GameMgr.ins is not { GameHasStartForMap: true })
        {
            _mind = null;
        }
        else if (PlayerRootScript.self is { info.isNotAlive: false } self)
        {
            if (_mind is null)
            {
                // Keys at rest would have the last word.
                self.GetComponent<LocalControls>()!.enabled = false;
                _mind = AISystem.Create(self);
                _mind.Restart();
            }
            _mind.Run();
        }
    }
}
