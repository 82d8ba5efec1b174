namespace Server;

/// <summary>
/// What changes a match for everybody. Each machine asks when it sees that it is time; the host's word is enough, or that of more than half of those
/// who play. Whoever becomes host later has asked already, so a host who is gone or silent holds up nobody.
/// </summary>
/// <typeparam name="T">What is asked for.</typeparam>
internal sealed class Consent<T> where T : struct
{
    private readonly Dictionary<Seat, T> _asked = [];

    public bool IsAsked => _asked.Count > 0;

    public void Ask(Seat from, T what) => _asked[from] = what;

    public void Forget() => _asked.Clear();

    /// <summary>Null as long as there is none. Where machines have seen different things, the host is right, and then most of the others.</summary>
    public T? Given(Seat? host, IEnumerable<Seat> players)
    {
        if (host is not null && _asked.TryGetValue(host, out var word))
        {
            return word;
        }
        var all = players.ToList();
        var asked = all.FindAll(_asked.ContainsKey).ConvertAll(seat => _asked[seat]);
        return asked.Count * 2 > all.Count ? asked.CountBy(static what => what).MaxBy(static what => what.Value).Key : null;
    }
}
