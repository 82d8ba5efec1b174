using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>
/// What hasn't changed isn't drawn again: the picture of the window's lower cameras, kept for as long as they show the same. What moves, flickers or
/// fades counts as a change. Below a panel that covers the window only what newly comes into sight does: nobody sees the rest.
/// </summary>
internal sealed class KeptPicture
{
    private readonly List<Shown> _last = [];
    private readonly List<Shown> _kept = [];
    private (int Width, int Height, int Quality, Camera? Lowest) _madeFor;
    private int _most = int.MaxValue;

    internal readonly record struct Shown(Camera Camera, int Stamp, int Looks);

    /// <summary>How many cameras needn't be drawn: their picture is there.</summary>
    public int Ready { get; private set; }

    /// <summary>After how many cameras the picture is worth keeping; 0 for not at all.</summary>
    public int ToKeep { get; private set; }

    /// <summary>Before the window is drawn: compares what its cameras show with what they showed.</summary>
    public void Compare(ReadOnlySpan<CameraPicture> pictures)
    {
        var frame = (Screen.width, Screen.height, QualitySettings.GetQualityLevel(), pictures.IsEmpty ? null : pictures[0].View.Camera);
        if (_madeFor != frame)
        {
            _madeFor = frame;
            _last.Clear();
            _kept.Clear();
            _most = int.MaxValue;
        }
        var covered = pictures.Length - 1;
        while (covered > 0 && !pictures[covered].CoversAll)
        {
            covered--;
        }
        var same = CountSame(pictures, covered, _kept);
        Ready = same == _kept.Count ? same : 0;
        if (same > 0 && Ready == 0)
        {
            // Something changes above what stands still, such as a panel over a map. It will do so again.
            _most = same;
        }
        ToKeep = Ready > 0 ? 0 : Math.Min(CountSame(pictures, covered, _last), _most);
        Remember(pictures, covered);
        if (Ready == 0)
        {
            _kept.Clear();
            _kept.AddRange(CollectionsMarshal.AsSpan(_last)[..ToKeep]);
        }
    }

    private void Remember(ReadOnlySpan<CameraPicture> pictures, int covered)
    {
        for (var i = 0; i < pictures.Length; i++)
        {
            var now = new Shown(pictures[i].View.Camera, pictures[i].Stamp, pictures[i].Looks);
            if (i == _last.Count)
            {
                _last.Add(now);
            }
            // What comes and goes all the time below a panel isn't new each time.
            _last[i] = i < covered && ReferenceEquals(_last[i].Camera, now.Camera) ? now with { Looks = Math.Max(now.Looks, _last[i].Looks) } : now;
        }
        _last.RemoveRange(pictures.Length, _last.Count - pictures.Length);
    }

    private static int CountSame(ReadOnlySpan<CameraPicture> pictures, int covered, List<Shown> shown)
    {
        var same = 0;
        while (same < Math.Min(pictures.Length, shown.Count)
            && ReferenceEquals(shown[same].Camera, pictures[same].View.Camera)
            && (shown[same].Stamp == pictures[same].Stamp || same < covered && pictures[same].Looks <= shown[same].Looks))
        {
            same++;
        }
        return same;
    }
}
