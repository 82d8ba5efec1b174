using Wire.Battle;

namespace Server;

/// <summary>What the host has done to the level that runs, for somebody who comes late to it.</summary>
internal sealed class LevelLedger
{
    /// <summary>Of each kind: no real level needs more, and a newcomer's line has to carry it all at once.</summary>
    private const int Most = 1000;

    private readonly Dictionary<int, DestroyPiece> _broken = [];

    /// <summary>The last one for each thing: it says how the thing is now.</summary>
    private readonly Dictionary<int, MapCommand> _commands = [];
    private readonly Dictionary<int, MapTakeDamage> _hits = [];

    public void Clear()
    {
        _broken.Clear();
        _commands.Clear();
        _hits.Clear();
    }

    public void Note(DestroyPiece piece) => Note(_broken, piece.SpawnId, piece);

    public void Note(MapCommand command) => Note(_commands, command.Id, command);

    public void Note(MapTakeDamage hit) => Note(_hits, hit.Id, hit);

    public void Tell(PlayerLink link)
    {
        foreach (var piece in _broken.Values)
        {
            link.Send(piece);
        }
        foreach (var command in _commands.Values)
        {
            link.Send(command);
        }
        foreach (var hit in _hits.Values)
        {
            link.Send(hit);
        }
    }

    private static void Note<T>(Dictionary<int, T> known, int id, T news)
    {
        if (known.Count < Most || known.ContainsKey(id))
        {
            known[id] = news;
        }
    }
}
