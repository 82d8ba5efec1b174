namespace EngineApi.EventSystems;

/// <summary>
/// Presses in such quick succession that all are meant for what was there at the first: the player can't have seen yet what has appeared since. Those who
/// still go on after a while have seen it, and mean it.
/// </summary>
/// <param name="maxInterval">The streak ends after so many seconds without a press.</param>
internal sealed class RapidPresses(float maxInterval)
{
    private double _lastPress = double.NegativeInfinity;
    private double _endTime = double.NegativeInfinity;

    public bool isActive => Now < Math.Min(_lastPress + maxInterval, _endTime);

    /// <summary>Only counts time in which frames were shown: slow computers, too, have to show several before a press counts as a reaction.</summary>
    private static double Now => Engine.current.clock.shownTime;

    public void Add() => _lastPress = Now;

    /// <summary>Ends the streak after so many seconds at the latest.</summary>
    public void LimitTo(float seconds) => _endTime = Now + seconds;
}
