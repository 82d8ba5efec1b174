using Client.Data;
using Client.Player;

namespace Client.Match;

/// <summary>Extends the common rules for one scene. It is on the object of the scene's match manager.</summary>
public abstract class GameMgrExtensionBase : ScriptBehaviour
{
    /// <summary>The settings of the match in this scene. Called once, since it may use up <see cref="MatchSetup.Next"/>.</summary>
    public virtual MatchSetup TakeSetup() => MatchSetup.None;

    /// <summary>Called once, in the match's first frame.</summary>
    public virtual void OnStart(GameMgr mgr)
    {
    }

    /// <summary>Adds the rules of the mode. Called before a running match's snapshot is applied: a part of the snapshot is for them.</summary>
    public virtual void AddRules()
    {
    }

    /// <summary>Called when a level has been loaded, before its countdown. Some types of levels need a manager of their own.</summary>
    public virtual void OnLevelLoaded(MapObjects.SceneLevelInfo level)
    {
    }

    /// <summary>Called when a fighter has died. Returns true if the scene handles the death by itself.</summary>
    public virtual bool TryHandleDeath(PlayerRootScript fighter) => false;

    /// <summary>Called when a fighter has died for good in a match without a room, after the slow motion has started.</summary>
    public virtual void OnIsNetworkFalseKillPlayerDone()
    {
    }

    /// <summary>Called when the local player has finished a race that has neither a room nor a time limit.</summary>
    /// <param name="time">Seconds since the start.</param>
    public virtual void OnFinish(float time)
    {
    }
}
