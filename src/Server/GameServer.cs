namespace Server;

/// <summary>The whole server. It works on threads of its own, so a game can have one inside.</summary>
public sealed class GameServer : IDisposable
{
    private GameServer(ServerOptions options) => Options = options;

    /// <summary>As asked for, but with the real ports.</summary>
    public ServerOptions Options { get; }

    public BattleRooms Rooms { get; } = new();

    public static GameServer Start(ServerOptions options) => new(options);

    public void Dispose()
    {
    }
}
