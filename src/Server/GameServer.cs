namespace Server;

/// <summary>The whole server. It works on threads of its own, so a game can have one inside.</summary>
public sealed class GameServer : IDisposable
{
    private readonly BattleDoor _battles;

    private GameServer(ServerOptions options)
    {
        Rooms = new BattleRooms(options);
        _battles = new BattleDoor(options, Rooms);
        Options = options with { BattlePort = _battles.Port };
    }

    /// <summary>As asked for, but with the real ports.</summary>
    public ServerOptions Options { get; }

    public BattleRooms Rooms { get; }

    public static GameServer Start(ServerOptions options) => new(options);

    public void Dispose() => _battles.Dispose();
}
