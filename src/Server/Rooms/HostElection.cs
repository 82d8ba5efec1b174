using Wire.Battle;

namespace Server;

/// <summary>Chooses the host of a room. While anybody is in it, there is always exactly one.</summary>
internal sealed class HostElection(SeatList seats)
{
    public Seat? Host { get; private set; }

    /// <summary>A player has taken a seat.</summary>
    public void OnJoined(Seat seat)
    {
        if (Host is null)
        {
            Appoint(seat);
        }
    }

    public void OnLeft(Seat seat, TimeSpan now)
    {
        if (Host == seat)
        {
            ElectHost(now);
        }
    }

    /// <param name="since">Silence before this time doesn't count.</param>
    public void ReplaceSilentHost(TimeSpan now, TimeSpan since)
    {
        if (Host is { Connection: { } connection } host && connection.IsSilent(now, since))
        {
            ElectHost(now);
            host.HasDiverged = Host != host;
        }
    }

    /// <summary>Replaces a host that is still loading the level, since it sees nothing of the fight.</summary>
    public void ReplaceLoadingHost(TimeSpan now)
    {
        if (Host is { State: SeatState.Loading } && seats.Any(static seat => seat.State == SeatState.Playing))
        {
            ElectHost(now);
        }
    }

    private void ElectHost(TimeSpan now)
    {
        var next = seats.Where(seat => seat != Host && seat.Connection is { } connection && !connection.IsSilent(now)).MaxBy(static seat => seat.State);
        if (next is null && Host is { IsConnected: true })
        {
            return;
        }
        // Without this message there would be two hosts as soon as a silent one responds again.
        Host?.Connection?.Send(new HostRevoked());
        Host = null;
        if ((next ?? seats.FirstOrDefault(static seat => seat.IsConnected)) is { } host)
        {
            Appoint(host);
        }
    }

    private void Appoint(Seat seat)
    {
        Host = seat;
        // From now on its view of the level is the valid one.
        seat.HasDiverged = false;
        seat.Connection!.Send(new HostAssigned());
    }
}
