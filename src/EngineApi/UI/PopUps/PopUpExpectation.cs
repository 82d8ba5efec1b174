namespace EngineApi.UI;

/// <summary>Whether the player expects the pop-up that gets the keyboard. It determines how soon <see cref="PopUpInputDelay"/> accepts keys.</summary>
internal enum PopUpExpectation
{
    /// <summary>The player has just opened it, or has seen it before.</summary>
    Known,

    /// <summary>The player has gone to where it opens, or is waiting for the result of a choice.</summary>
    Expected,

    /// <summary>It has opened without the player's doing.</summary>
    Unexpected,
}
