namespace Client.Match;

/// <summary>The stages of a match's levels.</summary>
public enum LevelStage
{
    /// <summary>The players are gathering before the first level.</summary>
    Lobby,

    /// <summary>The level has been decided, and ends in slow motion.</summary>
    Ending,

    /// <summary>The next level is downloaded and built, and the fighters fly to their start points.</summary>
    Loading,

    /// <summary>The level has been loaded, and waits for the other clients.</summary>
    Ready,

    Running,

    /// <summary>The level couldn't be built: the room sends another one.</summary>
    Failed,
}
