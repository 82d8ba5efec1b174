namespace Client.MapObjects;

/// <summary>How the machines of a battle keep an object alike.</summary>
[Flags]
public enum SyncMapObjectType
{
    None = 1,

    /// <summary>By commands of the host, which come without it, too.</summary>
    Cmd = 2,

    /// <summary>By the host's poses, which the others follow.</summary>
    Lerp_Linear = 4,
    Lerp_Force_Array = 8,
}
