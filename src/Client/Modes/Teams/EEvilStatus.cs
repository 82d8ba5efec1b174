namespace Client.Modes;

/// <summary>What becomes of a soul, in this order; whoever is fetched skips a part of it.</summary>
public enum EEvilStatus
{
    Default,

    /// <summary>It flies off.</summary>
    Appear,

    /// <summary>It opens where it has come to.</summary>
    Appearing,

    /// <summary>Its owner steers it, and it shrinks.</summary>
    Scaling,
    WillDisappear,

    /// <summary>The mate has it.</summary>
    WillRelive,
    Reliving,
    Disappear,
    End,
}
