namespace Client.Match;

/// <summary>The stages of a match's levels. Deaths only count while one is running, or without a room.</summary>
public enum LevelStage
{
    /// <summary>The players are gathering before the first level.</summary>
    Lobby,

    /// <summary>The last one ends in slow motion.</summary>
    Ending,

    /// <summary>The next level is downloaded and built, and everybody flies to their place.</summary>
    Loading,

    /// <summary>The level has been loaded, and waits for the other clients.</summary>
    Ready,

    Running,

    /// <summary>It couldn't be built: the room sends another one.</summary>
    Failed,
}
