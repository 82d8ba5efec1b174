using Client.Ai;
using Client.Match;
using Client.Player;

namespace Tournament;

/// <summary>Lets a bot control the fighter of the local player.</summary>
public sealed class LocalBotController
{
    private AISystem? _bot;

    /// <summary>Call it once a frame. Each level begins with a new bot.</summary>
    public void Move()
    {
        if (GameMgr.ins is not { GameHasStartForMap: true })
        {
            _bot = null;
        }
        else if (PlayerRootScript.self is { info.isNotAlive: false } self)
        {
            if (_bot is null)
            {
                // The player's controls would replace the bot's input by that of the idle keyboard.
                self.GetComponent<LocalControls>()!.enabled = false;
                _bot = AISystem.Create(self);
                _bot.Restart();
            }
            _bot.Run();
        }
    }
}
