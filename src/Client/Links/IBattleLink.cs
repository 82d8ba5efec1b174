using Client.Player;

namespace Client.Links;

/// <summary>
/// The connection to the other players' machines. Of all machines one is the host: it decides, the others follow.
/// </summary>
public interface IBattleLink
{
    /// <summary>Never null: without a connection this machine is its own host and its own server.</summary>
    static IBattleLink Live { get; set; } = new OfflineLink();

    bool IsNetwork { get; }

    /// <summary>Nobody else's machine takes part, so the game may stand still.</summary>
    bool IsAlone { get; }

    /// <summary>Also true without a connection.</summary>
    bool IsHost { get; }

    /// <summary>Tells all others. What it says has already happened here.</summary>
    void Send<T>(in T message);

    /// <summary>A message that was put together by hand; it is the link's from now on.</summary>
    void Broadcast(MsgStream message);

    /// <summary>The oldest message that has arrived, the caller's to give back; null when there is none.</summary>
    MsgStream? PickOneMsg();

    /// <summary>Asks the server for something. It happens when the answer comes, here as on all other machines.</summary>
    /// <param name="who">The fighter whom it is about, if it is about one.</param>
    void Ask<T>(in T request, SyncablePlayer? who = null);
}
