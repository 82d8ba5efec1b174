namespace EngineApi.UI;

/// <summary>Whether the player expects the pop-up that gets the keyboard. <see cref="PopUpInputDelay"/> decides by it how soon keys count.</summary>
internal enum PopUpExpectation
{
    /// <summary>They have just opened it, or have seen it before.</summary>
    Known,

    /// <summary>They have gone to where it opens, or are waiting for what they have chosen.</summary>
    Expected,

    /// <summary>It has opened without their doing.</summary>
    Unexpected,
}
