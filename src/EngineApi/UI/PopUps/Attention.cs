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

    /// <summary>What was true so lately still is.</summary>
    private const float Habit = 2;

    private double _listensFrom;
    private double _listensAtLast;
    private double _jumpsUntil;
    private double _jumpedAt = double.NegativeInfinity;
    private double _expectedAt = double.NegativeInfinity;

    /// <summary>No key counts yet but Escape. Whoever has clicked into a text is heard at once.</summary>
    public bool isElsewhere => Now < _listensFrom && InputField.focused is null;

    /// <summary>Space presses no button yet: whoever hops to where a pop-up opens may hop on.</summary>
    public bool isJumping => Now < _jumpsUntil;

    /// <summary>A slow machine, too, has to show several pictures before one answers.</summary>
    private static double Now => Engine.current.clock.seenTime;

    /// <summary>The player has gone where a pop-up opens, and waits for it.</summary>
    public void Expect(bool isExpected) => _expectedAt = isExpected ? Now : double.NegativeInfinity;

    /// <summary>Once in a frame.</summary>
    /// <param name="isPlaying">No pop-up has the keyboard.</param>
    public void Follow(bool isPlaying)
    {
        if (isElsewhere)
        {
            // On a slow machine taps of the fight still wait, and would choose something later.
            Input.ForgetHammering(static _ => true);
            if (Input.anyKeyDown && !DesktopInputModule.isReturnDown)
            {
                _listensFrom = Math.Min(Now + Pause, _listensAtLast);
            }
        }
        if (isPlaying && Input.GetKeyDown(KeyCode.Space))
        {
            _jumpedAt = Now;
        }
    }

    /// <summary>The keyboard goes to another pop-up, or to none.</summary>
    /// <param name="isSurprise">It has opened by itself.</param>
    public void Turn(bool isSurprise)
    {
        (_listensFrom, _listensAtLast, _jumpsUntil) = (0, 0, 0);
        if (isSurprise)
        {
            // Whoever types may look at the keys until they have said all.
            var patience = InputField.focused is not null ? double.PositiveInfinity : IsHabit(_expectedAt) ? Glance : Longest;
            (_listensFrom, _listensAtLast) = (Now + Math.Min(Pause, patience), Now + patience);
            _jumpsUntil = IsHabit(_jumpedAt) ? Now + Habit : 0;
        }
    }

    private static bool IsHabit(double lastTime) => Now - lastTime < Habit;
}
