namespace EngineApi.EventSystems;

/// <summary>
/// Presses that follow each other so quickly that all are meant for what was there at the first: nobody has seen yet what has come up since. Whoever still
/// goes on after a while has seen it, though, and means it.
/// </summary>
/// <param name="pause">So many seconds without a press end it.</param>
internal sealed class Streak(float pause)
{
    private double _last = double.NegativeInfinity;
    private double _end = double.NegativeInfinity;

    public bool goesOn => Now < Math.Min(_last + pause, _end);

    /// <summary>A slow machine, too, has to show several pictures before one answers.</summary>
    private static double Now => Engine.current.clock.seenTime;

    public void Add() => _last = Now;

    /// <summary>So many seconds from now it is over at the latest.</summary>
    public void EndWithin(float seconds) => _end = Now + seconds;
}
