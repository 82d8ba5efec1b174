namespace Client.MapObjects;

/// <summary>How an object is synchronized between the clients of a match.</summary>
[Flags]
public enum SyncMapObjectType
{
    None = 1,

    /// <summary>Has no effect: the host's commands work without it, too.</summary>
    Cmd = 2,

    /// <summary>The host sends the object's poses, and the other clients follow them.</summary>
    Lerp_Linear = 4,
    /// <summary>Not used.</summary>
    Lerp_Force_Array = 8,
}
