namespace Client.Match;

/// <summary>How far a match is with its levels. Deaths count only while one runs, or outside of rooms.</summary>
public enum LevelStage
{
    /// <summary>The players gather; no level has come yet.</summary>
    Lobby,

    /// <summary>The last one ends in slow motion.</summary>
    Ending,

    /// <summary>It is fetched and built, and everybody flies to their place.</summary>
    Coming,

    /// <summary>It stands, and waits for the others.</summary>
    Ready,

    Running,

    /// <summary>It couldn't be built: the room sends another one.</summary>
    Missing,
}
