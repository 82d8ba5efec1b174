using Wire.Battle;

namespace Server;

/// <summary>Waits while all clients load a level. The fast ones wait for the others for a limited time.</summary>
internal sealed class LevelLoadBarrier(Room room)
{
    private static readonly TimeSpan s_maxWaitForOthers = TimeSpan.FromSeconds(15);
    private static readonly TimeSpan s_loadTimeout = TimeSpan.FromSeconds(60);
    private static readonly TimeSpan s_notifyDelay = TimeSpan.FromSeconds(3);

    private TimeSpan? _firstLoadedAt;
    private bool _hasNotified;

    /// <summary>The players who were connected when the level was announced.</summary>
    public List<Seat> ExpectedSeats { get; private set; } = [];

    /// <summary>All clients have loaded the level, or have had enough time.</summary>
    public bool IsOver => room.Now - _firstLoadedAt >= s_maxWaitForOthers || room.Now - room.Match.PhaseStartedAt >= s_loadTimeout
        || _firstLoadedAt is not null && ExpectedSeats.TrueForAll(static seat => seat.State != SeatState.Loading);

    public void Start()
    {
        (_firstLoadedAt, _hasNotified) = (null, false);
        ExpectedSeats = [.. room.Seats.Where(static seat => seat.IsConnected)];
        ExpectedSeats.ForEach(static seat => seat.StartLoading());
    }

    /// <summary>A client has loaded the level.</summary>
    public void OnLoaded() => _firstLoadedAt ??= room.Now;

    /// <summary>Notifies the fast clients that they are waiting, and the slow ones that others wait for them.</summary>
    public void NotifyWaiting()
    {
        if (!_hasNotified && room.Now - _firstLoadedAt >= s_notifyDelay)
        {
            _hasNotified = true;
            foreach (var seat in room.Seats)
            {
                seat.Connection?.Send(new WaitingForLoad(IsReceiverAwaited: seat.State == SeatState.Loading));
            }
        }
    }
}
