using Client.Player;

namespace Client.Match;

/// <summary>On the object of a scene's match manager: what that scene does beside the common rules.</summary>
public abstract class GameMgrExtensionBase : ScriptBehaviour
{
    /// <summary>
    /// Without a network every death is the end of a try, unless this is true: then whoever is left last wins the level, as in a room.
    /// </summary>
    public virtual bool PlaysForTheCrown => false;

    /// <summary>Once, in the match's first frame.</summary>
    public virtual void OnStart(GameMgr mgr)
    {
    }

    /// <summary>Somebody has died without a network, and the moment of slow motion has begun.</summary>
    public virtual void OnIsNetworkFalseKillPlayerDone()
    {
    }

    /// <summary>A level that is played for the crown has been decided; null when nobody survived it.</summary>
    public virtual void OnLevelDecided(PlayerRootScript? king)
    {
    }
}
