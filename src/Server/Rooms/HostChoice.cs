using Wire.Battle;

namespace Server;

/// <summary>Which machine decides for a room. There is always one as long as anybody is here, and never a second.</summary>
internal sealed class HostChoice(SeatList seats)
{
    public Seat? Host { get; private set; }

    /// <summary>Somebody has sat down.</summary>
    public void Welcome(Seat seat)
    {
        if (Host is null)
        {
            Name(seat);
        }
    }

    public void Leave(Seat seat, TimeSpan now)
    {
        if (Host == seat)
        {
            Change(now);
        }
    }

    /// <param name="since">Before that it had no reason to speak.</param>
    public void NeedOneWhoSpeaks(TimeSpan now, TimeSpan since)
    {
        if (Host is { Link: { } link } host && link.IsSilent(now, since))
        {
            Change(now);
            host.HasErred = Host != host;
        }
    }

    /// <summary>Whoever still builds the level sees nothing of the fight.</summary>
    public void NeedOneWhoPlays(TimeSpan now)
    {
        if (Host is { State: SeatState.Builds } && seats.Any(static seat => seat.State == SeatState.Plays))
        {
            Change(now);
        }
    }

    private void Change(TimeSpan now)
    {
        var next = seats.Where(seat => seat != Host && seat.Link is { } link && !link.IsSilent(now)).MaxBy(static seat => seat.State);
        if (next is null && Host is { IsHere: true })
        {
            return;
        }
        // Otherwise there would be two hosts when this one wakes up.
        Host?.Link?.Send(new HostNoMore());
        Host = null;
        if ((next ?? seats.FirstOrDefault(static seat => seat.IsHere)) is { } host)
        {
            Name(host);
        }
    }

    private void Name(Seat seat)
    {
        Host = seat;
        // From now on everybody goes by what it has seen.
        seat.HasErred = false;
        seat.Link!.Send(new YouAreHost());
    }
}
