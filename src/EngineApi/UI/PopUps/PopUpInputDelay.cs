using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>
/// Decides when a pop-up that has just got the keyboard accepts keys: at once if the player has opened it or seen it before, after a short delay if they
/// expect it. Players don't notice an unexpected one immediately: the keys that they go on pressing are ignored until they pause, in a fight for three
/// seconds at most. Presses of Return don't prolong that time: by default no action of a fighter uses this key.
/// </summary>
internal sealed class PopUpInputDelay
{
    private const float ExpectedDelay = 0.4f;
    private const float EndAfterPause = 0.8f;
    private const float MaxDelay = 3;

    /// <summary>A pop-up that opens later than this isn't the expected one.</summary>
    private const float ExpectationTimeout = 2;

    private readonly RapidPresses _keyPresses = new(EndAfterPause);
    private readonly RapidPresses _spacePresses = new(EndAfterPause);
    private double _expectedSince = double.NegativeInfinity;

    /// <summary>Whether all keys but Escape are still ignored. After a click into a text field none are.</summary>
    public bool ignoresKeys => _keyPresses.isActive && InputField.focused is null;

    /// <summary>Whether Space presses no button yet: a player whose fighter is jumping when a pop-up opens goes on jumping, even if they expect it.</summary>
    public bool ignoresSpace => _spacePresses.isActive;

    /// <summary>Whether a pop-up that opens now is expected.</summary>
    public bool isPopUpExpected => Engine.current.clock.shownTime - _expectedSince < ExpectationTimeout;

    /// <summary>Call this when the player has done something that may open a pop-up, and expects it. False revokes an earlier call.</summary>
    public void SetExpected(bool isExpected) => _expectedSince = isExpected ? Engine.current.clock.shownTime : double.NegativeInfinity;

    /// <summary>Called once a frame.</summary>
    /// <param name="isPlaying">Whether no pop-up has the keyboard.</param>
    public void Update(bool isPlaying)
    {
        if (ignoresKeys || ignoresSpace)
        {
            // At a low frame rate, key presses from the fight are still queued, and would press a button later.
            Input.DropQueuedPresses((key, _) => ignoresKeys || key == KeyCode.Space);
        }
        if (Input.GetKeyDown(KeyCode.Space) && (isPlaying || ignoresKeys || ignoresSpace))
        {
            _spacePresses.Add();
        }
        if (ignoresKeys && Input.anyKeyDown && !DesktopInputModule.isReturnDown)
        {
            _keyPresses.Add();
        }
    }

    /// <summary>Called when the keyboard goes to another pop-up, or to none.</summary>
    public void OnFocusChanged(PopUpExpectation expectation)
    {
        // The change counts as the first press of the series.
        _keyPresses.Add();
        _keyPresses.SetTimeLimit(expectation switch
        {
            PopUpExpectation.Known => 0,
            // A player who is typing may be looking at the keyboard: keys are ignored until the player pauses, however late that is.
            _ when InputField.focused is not null => float.PositiveInfinity,
            PopUpExpectation.Expected => ExpectedDelay,
            _ => MaxDelay,
        });
        _spacePresses.SetTimeLimit(expectation == PopUpExpectation.Known ? 0 : MaxDelay);
    }
}
