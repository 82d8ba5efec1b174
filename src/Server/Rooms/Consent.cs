namespace Server;

/// <summary>
/// What changes a match for everybody. Each machine asks when it sees that it is time; the host's word is enough, or that of more than half of those
/// who play. Whoever becomes host later has asked already, so a host who is gone or silent holds up nobody, and neither does one who never asks: when
/// all others have waited for some seconds, theirs is the word.
/// </summary>
/// <param name="waitsForHost">Others see less of it, so there is no hurry, however many they are.</param>
/// <typeparam name="T">What is asked for.</typeparam>
internal sealed class Consent<T>(bool waitsForHost) where T : struct
{
    /// <summary>An honest host, also on a slow machine, sees it sooner.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    private readonly Dictionary<Seat, (T What, TimeSpan Since)> _asked = [];

    public bool IsAsked => _asked.Count > 0;

    public void Ask(Seat from, T what, TimeSpan now) => _asked[from] = (what, _asked.TryGetValue(from, out var before) ? before.Since : now);

    public void Forget() => _asked.Clear();

    /// <summary>Null as long as there is none. Where machines have seen different things, the host is right, and then most of the others.</summary>
    public T? Given(Seat? host, IEnumerable<Seat> players, TimeSpan now)
    {
        if (host is not null && _asked.TryGetValue(host, out var word))
        {
            return word.What;
        }
        var all = players.ToList();
        var asked = all.FindAll(_asked.ContainsKey).ConvertAll(seat => _asked[seat]);
        var areMost = asked.Count * 2 > all.Count && !waitsForHost;
        var areAllOthers = asked.Count > 0 && asked.Count == all.Count(seat => seat != host) && asked.TrueForAll(wish => now - wish.Since >= Patience);
        return areMost || areAllOthers ? asked.CountBy(static wish => wish.What).MaxBy(static what => what.Value).Key : null;
    }
}
