namespace Client.Data;

/// <summary>What the last look for a new version has found.</summary>
public enum CheckResult
{
    Unknown = 0,
    NeedForceUpdate = 1,
    NeedHotUpdate = 2,
    DoNot = 3,
}
