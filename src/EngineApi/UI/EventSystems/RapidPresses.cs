namespace EngineApi.EventSystems;

/// <summary>
/// Presses in such quick succession that all are meant for what was there at the first: the player can't have seen yet what has appeared since. Those who
/// still go on after a while have seen it, and mean it.
/// </summary>
/// <param name="pause">The streak ends after so many seconds without a press.</param>
internal sealed class RapidPresses(float pause)
{
    private double _last = double.NegativeInfinity;
    private double _end = double.NegativeInfinity;

    public bool goesOn => Now < Math.Min(_last + pause, _end);

    /// <summary>Only counts time in which frames were shown: slow computers, too, have to show several before a press counts as a reaction.</summary>
    private static double Now => Engine.current.clock.seenTime;

    public void Add() => _last = Now;

    /// <summary>Ends the streak after so many seconds at the latest.</summary>
    public void EndWithin(float seconds) => _end = Now + seconds;
}
