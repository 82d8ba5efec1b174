namespace EngineApi;

/// <summary>What a coroutine can yield to wait; yielding null waits for the next frame.</summary>
public abstract class YieldInstruction
{
    internal virtual TaskPhase phase => TaskPhase.Frame;

    /// <summary>For waits of a certain duration: when the wait ends, by the clock that it uses.</summary>
    internal virtual double Deadline() => 0;

    internal virtual bool IsOver(double deadline) => true;
}

/// <summary>Waits for seconds of game time, which slow motion stretches.</summary>
public sealed class WaitForSeconds(float seconds) : YieldInstruction
{
    internal override double Deadline() => Time.time + seconds;

    internal override bool IsOver(double deadline) => Time.time >= deadline;
}

/// <summary>Waits for seconds of real time, also while the game is paused.</summary>
public sealed class WaitForSecondsRealtime(float seconds) : YieldInstruction
{
    internal override double Deadline() => Engine.current.clock.unscaledTime + seconds;

    internal override bool IsOver(double deadline) => Engine.current.clock.unscaledTime >= deadline;
}

/// <summary>Waits until the next physics step is done.</summary>
public sealed class WaitForFixedUpdate : YieldInstruction
{
    internal override TaskPhase phase => TaskPhase.FixedStep;
}

/// <summary>Waits until the frame is drawn.</summary>
public sealed class WaitForEndOfFrame : YieldInstruction
{
    internal override TaskPhase phase => TaskPhase.EndOfFrame;
}

/// <summary>The base for waits with a condition of their own, which is checked once a frame.</summary>
public abstract class CustomYieldInstruction : YieldInstruction
{
    public abstract bool keepWaiting { get; }

    internal override bool IsOver(double deadline) => !keepWaiting;
}

public sealed class WaitUntil(Func<bool> predicate) : CustomYieldInstruction
{
    public override bool keepWaiting => !predicate();
}

public sealed class WaitWhile(Func<bool> predicate) : CustomYieldInstruction
{
    public override bool keepWaiting => predicate();
}
