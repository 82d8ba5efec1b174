using Wire.Battle;

namespace Server;

/// <summary>Waits while all clients load a level. The fast ones wait for the others for a limited time.</summary>
internal sealed class LevelLoading(Room room)
{
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(15);
    private static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(60);
    private static readonly TimeSpan TimeToNotice = TimeSpan.FromSeconds(3);

    private TimeSpan? _firstLoaded;
    private bool _hasNoticed;

    /// <summary>The players who were here when the level was announced.</summary>
    public List<Seat> Builders { get; private set; } = [];

    /// <summary>Everybody has it, or has had time enough.</summary>
    public bool IsOver => room.Now - _firstLoaded >= LongestWait || room.Now - room.Match.PhaseBegan >= LongestSilence
        || _firstLoaded is not null && Builders.TrueForAll(static seat => seat.State != SeatState.Builds);

    public void Begin()
    {
        (_firstLoaded, _hasNoticed) = (null, false);
        Builders = [.. room.Seats.Where(static seat => seat.IsHere)];
        Builders.ForEach(static seat => seat.BeginLevel());
    }

    /// <summary>A client has loaded it.</summary>
    public void Note() => _firstLoaded ??= room.Now;

    /// <summary>Notifies the fast clients that they are waiting, and the slow ones that others wait for them.</summary>
    public void Notice()
    {
        if (!_hasNoticed && room.Now - _firstLoaded >= TimeToNotice)
        {
            _hasNoticed = true;
            foreach (var seat in room.Seats)
            {
                seat.Connection?.Send(new WaitingForLoad(IsForYou: seat.State == SeatState.Builds));
            }
        }
    }
}
