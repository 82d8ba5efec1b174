namespace Client.Modes;

/// <summary>The stages of a soul, in this order. A soul may skip some of them.</summary>
public enum EEvilStatus
{
    Default,

    /// <summary>It flies off.</summary>
    Appear,

    /// <summary>An effect plays at the end of its flight, before its owner can steer it.</summary>
    Appearing,

    /// <summary>Its owner steers it, and it shrinks.</summary>
    Scaling,

    /// <summary>It has its smallest size, and disappears after a while.</summary>
    WillDisappear,

    /// <summary>A teammate has fetched it.</summary>
    WillRelive,
    Reliving,
    Disappear,
    End,
}
