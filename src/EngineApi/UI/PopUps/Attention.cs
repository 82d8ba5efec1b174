using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>
/// Whether keys are meant for the pop-up that has just opened by itself. Nobody has seen it before a glance. Who didn't wait for it goes on with what they did:
/// their keys count after a pause, or after three seconds. Return is in no fight, so it doesn't put that off.
/// </summary>
internal sealed class Attention
{
    private const float Glance = 0.4f;
    private const float Pause = 0.8f;
    private const float Longest = 3;

    /// <summary>What was asked for comes sooner.</summary>
    private const float LongestWait = 2;

    private double _lastKey;
    private double _keysEnd;
    private double _lastJump = double.NegativeInfinity;
    private double _jumpsEnd;
    private double _expectedAt = double.NegativeInfinity;

    /// <summary>No key counts yet but Escape. Whoever has clicked into a text is heard at once.</summary>
    public bool isElsewhere => Now < Math.Min(_lastKey + Pause, _keysEnd) && InputField.focused is null;

    /// <summary>Space presses no button yet: whoever hops to where a pop-up opens hops on, also if they wait for it.</summary>
    public bool isJumping => Now < Math.Min(_lastJump + Pause, _jumpsEnd);

    /// <summary>A slow machine, too, has to show several pictures before one answers.</summary>
    private static double Now => Engine.current.clock.seenTime;

    /// <summary>The player waits for what opens now.</summary>
    public bool isExpecting => Now - _expectedAt < LongestWait;

    /// <summary>The player has gone where a pop-up opens, and waits for it. Or they don't, whatever they have done before.</summary>
    public void Expect(bool isExpected) => _expectedAt = isExpected ? Now : double.NegativeInfinity;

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
            _lastJump = Now;
        }
        if (isElsewhere && Input.anyKeyDown && !DesktopInputModule.isReturnDown)
        {
            _lastKey = Now;
        }
    }

    /// <summary>The keyboard goes to another pop-up, or to none.</summary>
    /// <param name="isSurprise">It has opened by itself.</param>
    /// <param name="isExpected">The player waited for it then.</param>
    public void Turn(bool isSurprise, bool isExpected)
    {
        (_keysEnd, _jumpsEnd) = (0, 0);
        if (isSurprise)
        {
            // Whoever types may look at the keys until they have said all.
            var patience = InputField.focused is not null ? double.PositiveInfinity : isExpected ? Glance : Longest;
            (_lastKey, _keysEnd, _jumpsEnd) = (Now, Now + patience, Now + Longest);
        }
    }
}
