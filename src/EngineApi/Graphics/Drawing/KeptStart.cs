using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>
/// The lower part of a panel, kept up to the first thing on it that moves: a figure that waves needs no new panel around it. It stands on what
/// <see cref="KeptPicture"/> keeps and ends with it.
/// </summary>
internal sealed class KeptStart
{
    /// <summary>Pictures. What stood still for so many goes on doing so, and then a copy pays.</summary>
    private const int Trial = 16;

    private readonly List<int> _last = [];
    private (int Runs, int Stamp) _kept;
    private int _still = int.MaxValue;
    private int _tried;

    /// <summary>How many runs needn't be drawn: their picture is there.</summary>
    public int Ready { get; private set; }

    /// <summary>After how many runs the picture is worth keeping; 0 for not at all.</summary>
    public int ToKeep { get; private set; }

    public void Forget()
    {
        _last.Clear();
        (_kept, _still, _tried, Ready, ToKeep) = (default, int.MaxValue, 0, 0, 0);
    }

    /// <param name="stamps">For each run what it looks like together with all before it.</param>
    public void Compare(ReadOnlySpan<int> stamps)
    {
        Ready = _kept.Runs > 0 && _kept.Runs <= stamps.Length && stamps[_kept.Runs - 1] == _kept.Stamp ? _kept.Runs : 0;
        _still = Math.Min(_still, stamps.CommonPrefixLength(CollectionsMarshal.AsSpan(_last)));
        _last.Clear();
        _last.AddRange(stamps);
        ToKeep = 0;
        if (++_tried < Trial)
        {
            return;
        }
        if (_still > Ready)
        {
            ToKeep = _still;
            _kept = (_still, stamps[_still - 1]);
        }
        (_still, _tried) = (int.MaxValue, 0);
    }
}
