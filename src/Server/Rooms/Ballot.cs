using Wire.Battle;

namespace Server;

/// <summary>What the machines of a match ask for when they see that it is time: another level, or the end of it all.</summary>
internal sealed class Ballot(Room room, GameMode mode)
{
    private readonly Consent<LoadLevelRequest> _level = new(mode.OnlyHostEndsLevels);
    private readonly Consent<RoundOverRequest> _end = new(mode.OnlyHostEndsMatch || !mode.HasClock);

    public void AskForLevel(Seat from, LoadLevelRequest wish) => Ask(_level, from, wish);

    public void AskForEnd(Seat from) => Ask(_end, from, default);

    /// <summary>To be asked again and again: somebody else may be host now, or the one who hadn't asked yet is gone.</summary>
    public bool HasAgreedOnLevel(out LoadLevelRequest wish) => HasAgreed(_level, out wish);

    public bool HasAgreedOnEnd() => HasAgreed(_end, out _);

    /// <summary>What it was about has ended.</summary>
    public void Forget()
    {
        _level.Forget();
        _end.Forget();
    }

    private void Ask<T>(Consent<T> consent, Seat from, T what) where T : struct
    {
        if (HasSeen(from) || room.Host == from)
        {
            consent.Ask(from, what, room.Now);
        }
    }

    private bool HasAgreed<T>(Consent<T> consent, out T what) where T : struct
    {
        var word = consent.IsAsked ? consent.Given(room.Host, room.Seats.Where(seat => seat.IsHere && HasSeen(seat)), room.Now) : null;
        what = word.GetValueOrDefault();
        if (word is not null)
        {
            consent.Forget();
        }
        return word is not null;
    }

    /// <summary>Onlookers have seen only a part of the level.</summary>
    private bool HasSeen(Seat who) => room.Match.Phase == MatchPhase.Lobby || who is { State: SeatState.Plays, HasErred: false };
}
