using Client.Data;
using Client.Player;

namespace Client.Match;

/// <summary>On the object of a scene's match manager: what that scene does in addition to the common rules.</summary>
public abstract class GameMgrExtensionBase : ScriptBehaviour
{
    /// <summary>The settings of the match in this scene.</summary>
    public virtual MatchSetup TakeSetup() => MatchSetup.None;

    /// <summary>Once, in the match's first frame.</summary>
    public virtual void OnStart(GameMgr mgr)
    {
    }

    /// <summary>Called when the player joins a running match, whose rules must exist before its first message.</summary>
    public virtual void PrepareRules()
    {
    }

    /// <summary>Called when a level has been loaded, before its countdown. Its type may need a manager of its own.</summary>
    public virtual void OnLevelArrived(MapObjects.SceneLevelInfo level)
    {
    }

    /// <summary>Called when somebody has died. True if the scene decides by itself what that means.</summary>
    public virtual bool HandlesDeath(PlayerRootScript fighter) => false;

    /// <summary>Called when somebody has died without a room, and the slow motion has begun.</summary>
    public virtual void OnIsNetworkFalseKillPlayerDone()
    {
    }

    /// <summary>Called when the local player has arrived in a race without a room.</summary>
    /// <param name="time">Seconds since the start.</param>
    public virtual void OnFinish(float time)
    {
    }
}
