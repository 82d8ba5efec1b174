namespace Server;

/// <summary>
/// What changes a match for everybody. Each machine asks when it sees that it is time; the host's word is enough, or that of more than half of those
/// who play. Whoever becomes host later has asked already, so a host who is gone or silent holds up nobody, and neither does one who never asks: when
/// all others have waited for some seconds, theirs is the word.
/// </summary>
/// <param name="waitsForHost">Others see less of it, so there is no hurry, however many they are.</param>
/// <typeparam name="T">What is asked for.</typeparam>
internal sealed class Consent<T>(Room room, bool waitsForHost) where T : struct
{
    /// <summary>An honest host, also on a slow machine, sees it sooner.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    private readonly Dictionary<Seat, (T What, TimeSpan Since)> _asked = [];

    public void Ask(Seat from, T what)
    {
        if (HasSeen(from) || room.Host == from)
        {
            _asked[from] = (what, _asked.TryGetValue(from, out var before) ? before.Since : room.Now);
        }
    }

    /// <summary>False as long as there is none. To be asked again and again: somebody else may be host now, or the one who hadn't asked yet is gone.</summary>
    public bool TryTake(out T what)
    {
        var word = _asked.Count > 0 ? FindWord() : null;
        what = word.GetValueOrDefault();
        if (word is not null)
        {
            Forget();
        }
        return word is not null;
    }

    /// <summary>What it was about has ended.</summary>
    public void Forget() => _asked.Clear();

    /// <summary>Null as long as there is none. Where machines have seen different things, the host is right, and then most of the others.</summary>
    private T? FindWord()
    {
        var host = room.Host;
        if (host is not null && _asked.TryGetValue(host, out var word))
        {
            return word.What;
        }
        var all = room.Seats.Where(seat => seat.IsHere && HasSeen(seat)).ToList();
        var asked = all.FindAll(_asked.ContainsKey).ConvertAll(seat => _asked[seat]);
        var areMost = asked.Count * 2 > all.Count && !waitsForHost;
        var areAllOthers = asked.Count > 0 && asked.Count == all.Count(seat => seat != host) && asked.TrueForAll(wish => room.Now - wish.Since >= Patience);
        return areMost || areAllOthers ? asked.CountBy(static wish => wish.What).MaxBy(static what => what.Value).Key : null;
    }

    /// <summary>Onlookers have seen only a part of the level.</summary>
    private bool HasSeen(Seat who) => room.Match.Phase == MatchPhase.Lobby || who is { State: SeatState.Plays, HasErred: false };
}
