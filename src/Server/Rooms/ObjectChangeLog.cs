using Wire.Battle;

namespace Server;

/// <summary>What the host has changed in the running level, for players who join late.</summary>
internal sealed class ObjectChangeLog
{
    /// <summary>For each kind of change: no real level needs more, and all of them are sent to a latecomer at once.</summary>
    private const int MaxChanges = 1000;

    private readonly Dictionary<int, BreakWallPiece> _brokenWallPieces = [];

    /// <summary>The latest command for each object, which gives its current state.</summary>
    private readonly Dictionary<int, MapObjectCommand> _latestCommands = [];

    /// <summary>The latest hit of each object, with the remaining hit points.</summary>
    private readonly Dictionary<int, MapObjectTakeDamage> _latestHits = [];

    public void Clear()
    {
        _brokenWallPieces.Clear();
        _latestCommands.Clear();
        _latestHits.Clear();
    }

    public void Record(BreakWallPiece piece) => Record(_brokenWallPieces, piece.SpawnId, piece);

    public void Record(MapObjectCommand command) => Record(_latestCommands, command.Id, command);

    public void Record(MapObjectTakeDamage hit) => Record(_latestHits, hit.Id, hit);

    public void SendTo(PlayerConnection connection)
    {
        foreach (var piece in _brokenWallPieces.Values)
        {
            connection.Send(piece);
        }
        foreach (var command in _latestCommands.Values)
        {
            connection.Send(command);
        }
        foreach (var hit in _latestHits.Values)
        {
            connection.Send(hit);
        }
    }

    private static void Record<T>(Dictionary<int, T> known, int id, T change)
    {
        if (known.Count < MaxChanges || known.ContainsKey(id))
        {
            known[id] = change;
        }
    }
}
