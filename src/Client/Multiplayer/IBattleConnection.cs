using Client.Player;

namespace Client.Multiplayer;

/// <summary>
/// The connection to the other players' clients. One client is the host: it decides, the others follow.
/// </summary>
public interface IBattleConnection
{
    /// <summary>Never null: without a connection this client is its own host and its own server.</summary>
    static IBattleConnection Live { get; set; } = new OfflineConnection();

    /// <summary>Whether there is a connection to a room, on a server or inside this process.</summary>
    bool IsNetwork { get; }

    /// <summary>Whether no other client takes part, so that the game may pause.</summary>
    bool IsAlone { get; }

    /// <summary>Also true without a connection.</summary>
    bool IsHost { get; }

    /// <summary>Sends a message to all other clients. It has no effect on this one.</summary>
    void Send<T>(in T message);

    /// <summary>Sends a message that is already packed, also to all other clients. Takes ownership of it.</summary>
    void Broadcast(MsgStream message);

    /// <summary>The oldest received message, or null. The caller returns it to the pool.</summary>
    MsgStream? PickOneMsg();

    /// <summary>Sends a request to the server. The server's decision, if any, takes effect when it arrives.</summary>
    /// <param name="player">The fighter that the request is about, if any.</param>
    void Request<T>(in T request, SyncablePlayer? player = null);
}
