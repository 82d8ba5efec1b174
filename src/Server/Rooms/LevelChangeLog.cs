using Wire.Battle;

namespace Server;

/// <summary>What the host has changed in the running level, for players who join late.</summary>
internal sealed class LevelChangeLog
{
    /// <summary>For each kind of change: no real level needs more, and all of them are sent to a latecomer at once.</summary>
    private const int Most = 1000;

    private readonly Dictionary<int, DestroyPiece> _broken = [];

    /// <summary>The latest command for each object, which gives its present state.</summary>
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

    public void SendTo(PlayerConnection connection)
    {
        foreach (var piece in _broken.Values)
        {
            connection.Send(piece);
        }
        foreach (var command in _commands.Values)
        {
            connection.Send(command);
        }
        foreach (var hit in _hits.Values)
        {
            connection.Send(hit);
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
