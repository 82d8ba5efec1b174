namespace Client.Data;

/// <summary>The result of the last check for a new version.</summary>
public enum CheckResult
{
    Unknown = 0,
    /// <summary>The program itself is too old: the player has to download a new one.</summary>
    NeedForceUpdate = 1,
    NeedHotUpdate = 2,
    /// <summary>The game is up to date.</summary>
    DoNot = 3,
}
