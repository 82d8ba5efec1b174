using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>
/// From when on keys are meant for the pop-up that has just got the keyboard. One that its player knows hears them at once, one that they wait for after a
/// glance. Any other they haven't seen: they go on with what they did, and are heard after a pause, or after three seconds at the latest. Return is in no
/// fight, so it doesn't put that off.
/// </summary>
internal sealed class Attention
{
    private const float Glance = 0.4f;
    private const float Pause = 0.8f;
    private const float Longest = 3;

    /// <summary>What was asked for comes sooner.</summary>
    private const float LongestWait = 2;

    private readonly Streak _keys = new(Pause);
    private readonly Streak _jumps = new(Pause);
    private double _expectedAt = double.NegativeInfinity;

    /// <summary>No key counts yet but Escape. Whoever has clicked into a text is heard at once.</summary>
    public bool isElsewhere => _keys.goesOn && InputField.focused is null;

    /// <summary>Space presses no button yet: whoever hops to where a pop-up opens hops on, also if they wait for it.</summary>
    public bool isJumping => _jumps.goesOn;

    /// <summary>The player waits for what opens now.</summary>
    public bool isExpecting => Engine.current.clock.seenTime - _expectedAt < LongestWait;

    /// <summary>The player has gone where a pop-up opens, and waits for it. Or they don't, whatever they have done before.</summary>
    public void Expect(bool isExpected) => _expectedAt = isExpected ? Engine.current.clock.seenTime : double.NegativeInfinity;

    /// <summary>Once in a frame.</summary>
    /// <param name="isPlaying">No pop-up has the keyboard.</param>
    public void Follow(bool isPlaying)
    {
        if (isElsewhere || isJumping)
        {
            // On a slow machine taps of the fight still wait, and would choose something later.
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

    /// <summary>The keyboard goes to another pop-up, or to none.</summary>
    public void Turn(Arrival arrival)
    {
        _keys.Add();
        _keys.EndWithin(arrival switch
        {
            Arrival.Known => 0,
            // Whoever types may look at the keys until they have said all.
            _ when InputField.focused is not null => float.PositiveInfinity,
            Arrival.Expected => Glance,
            _ => Longest,
        });
        _jumps.EndWithin(arrival == Arrival.Known ? 0 : Longest);
    }
}
