using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>
/// Decides from when on key presses are meant for the pop-up that has just got the keyboard: at once if the player knows it, after a glance if they are
/// waiting for it. Any other they haven't noticed yet: keys that they go on pressing are ignored until they pause, or for three seconds at most. Return
/// isn't used in fights, so it doesn't prolong that.
/// </summary>
internal sealed class PopUpInputDelay
{
    private const float Glance = 0.4f;
    private const float Pause = 0.8f;
    private const float Longest = 3;

    /// <summary>A pop-up that opens later than this isn't the one that was asked for.</summary>
    private const float LongestWait = 2;

    private readonly RapidPresses _keys = new(Pause);
    private readonly RapidPresses _jumps = new(Pause);
    private double _expectedAt = double.NegativeInfinity;

    /// <summary>Whether all keys but Escape are still ignored. After a click into a text field none are.</summary>
    public bool isElsewhere => _keys.goesOn && InputField.focused is null;

    /// <summary>Whether Space presses no button yet: players who jump to where a pop-up opens go on jumping, even if they expect it.</summary>
    public bool isJumping => _jumps.goesOn;

    /// <summary>Whether a pop-up that opens now is expected.</summary>
    public bool isExpecting => Engine.current.clock.seenTime - _expectedAt < LongestWait;

    /// <summary>The player has gone to where a pop-up opens, and expects it. False takes back whatever was expected before.</summary>
    public void Expect(bool isExpected) => _expectedAt = isExpected ? Engine.current.clock.seenTime : double.NegativeInfinity;

    /// <summary>Called once a frame.</summary>
    /// <param name="isPlaying">Whether no pop-up has the keyboard.</param>
    public void Follow(bool isPlaying)
    {
        if (isElsewhere || isJumping)
        {
            // At a low frame rate key presses from the fight are still queued, and would choose something later.
            Input.ForgetHammering((key, _) => isElsewhere || key == KeyCode.Space);
        }
        if (Input.GetKeyDown(KeyCode.Space) && (isPlaying || isElsewhere || isJumping))
        {
            _jumps.Add();
        }
        if (isElsewhere && Input.anyKeyDown && !DesktopInputModule.isReturnDown)
        {
            _keys.Add();
        }
    }

    /// <summary>Called when the keyboard goes to another pop-up, or to none.</summary>
    public void Turn(Arrival arrival)
    {
        _keys.Add();
        _keys.EndWithin(arrival switch
        {
            Arrival.Known => 0,
            // A player who is typing may be looking at the keys: nothing counts until they pause.
            _ when InputField.focused is not null => float.PositiveInfinity,
            Arrival.Expected => Glance,
            _ => Longest,
        });
        _jumps.EndWithin(arrival == Arrival.Known ? 0 : Longest);
    }
}
