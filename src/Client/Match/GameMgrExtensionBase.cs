using Client.Data;
using Client.Player;

namespace Client.Match;

/// <summary>On the object of a scene's match manager: what that scene does beside the common rules.</summary>
public abstract class GameMgrExtensionBase : ScriptBehaviour
{
    /// <summary>What shall be played in this scene.</summary>
    public virtual MatchTicket TakeTicket() => MatchTicket.None;

    /// <summary>Once, in the match's first frame.</summary>
    public virtual void OnStart(GameMgr mgr)
    {
    }

    /// <summary>The player comes into a running match, whose rules must be there before its first word.</summary>
    public virtual void PrepareRules()
    {
    }

    /// <summary>A level is there, before its countdown. Its kind may need a manager of its own.</summary>
    public virtual void OnLevelArrived(MapObjects.SceneLevelInfo level)
    {
    }

    /// <summary>Somebody has died. True when the scene decides by itself what that means.</summary>
    public virtual bool TakesDeath(PlayerRootScript fighter) => false;

    /// <summary>Somebody has died without a room, and the moment of slow motion has begun.</summary>
    public virtual void OnIsNetworkFalseKillPlayerDone()
    {
    }

    /// <summary>In a race without a room the player here has arrived.</summary>
    /// <param name="time">Seconds since the start.</param>
    public virtual void OnFinish(float time)
    {
    }
}
