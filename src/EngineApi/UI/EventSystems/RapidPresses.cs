namespace EngineApi.EventSystems;

/// <summary>
/// A series of presses in such quick succession that all are meant for the target of the first one: the player can't have seen yet what has appeared since.
/// The series ends after a while even if the presses go on: by then the player has seen the new target, and presses it on purpose.
/// </summary>
/// <param name="maxInterval">The series ends after this many seconds without a press.</param>
internal sealed class RapidPresses(float maxInterval)
{
    private double _lastPressTime = double.NegativeInfinity;
    private double _endTime = double.NegativeInfinity;

    public bool isActive => Now < Math.Min(_lastPressTime + maxInterval, _endTime);

    /// <summary>Only counts time in which frames were shown: slow computers also have to show several frames before a press counts as a reaction.</summary>
    private static double Now => Engine.current.clock.shownTime;

    public void Add() => _lastPressTime = Now;

    /// <summary>The series ends after this many seconds at the latest. Without this call none begins.</summary>
    public void SetTimeLimit(float seconds) => _endTime = Now + seconds;
}
