namespace Client.Modes;

/// <summary>The stages of a soul, in this order. A soul may skip some of them.</summary>
public enum EEvilStatus
{
    Default,

    /// <summary>It flies to the place where its owner can steer it.</summary>
    Appear,

    /// <summary>It has arrived, and an effect plays before its owner can steer it.</summary>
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
