/*
 * Lets the game run without a server by answering this client's own requests within the same call.
 * Request packs the request, copies its bytes into a second message and routes that to the handler
 * registered for its type, which applies the result directly to the player or to MultiPlayerMgr.
 * Nothing is queued, so the handler has already run when Request returns.
 */
using Client.Player;
using Client.Weapons;
using Wire.Battle;

namespace Client.Multiplayer;

/// <summary>Stands in for a connection: drops all messages, and answers requests about weapons as the server would.</summary>
public sealed class OfflineConnection : IBattleConnection
{
    private static readonly MessageRouter<SyncablePlayer?> s_requestHandlers = CreateRequestHandlers();

    public bool IsNetwork => false;

    public bool IsAlone => true;

    public bool IsHost => true;

    public void Send<T>(in T message) { }

    /// <summary>
    /// The caller has given up ownership, so the message has to go back to the pool here.
    /// </summary>
    public void Broadcast(MsgStream message) => MsgStreamPool.DeAlloc(message);

    public MsgStream? PickOneMsg() => null;

    public void Request<T>(in T request, SyncablePlayer? player = null)
    {
        var message = BattleMessage.Pack(request);
        var received = MsgStream.Create(message.Bytes.ToArray(), message.Bytes.Length);
        s_requestHandlers.Route(player, received);
        MsgStreamPool.DeAlloc(message);
        MsgStreamPool.DeAlloc(received);
    }

    private static MessageRouter<SyncablePlayer?> CreateRequestHandlers()
    {
        var router = new MessageRouter<SyncablePlayer?>();
        router.On<PickUpRequest>(static (player, request) =>
            player?.SyncPlayerWeaponPickUp(WeaponArmer.Find(request.ObjectId)?.WeaponIndex ?? 0, request.ObjectId));
        router.On<ThrowRequest>(
            static (player, request) => player?.SyncThrowWeapon(GetNextId(), request.Weapon, request.Position.Value, request.Direction.Value));
        router.On<DropRequest>(static (player, request) =>
        {
            if (request.Kind == DropWeaponType.SpawnNew)
            {
                // With a null player the arguments aren't evaluated either, so no id is used up.
                player?.SyncDropWeapon(GetNextId(), player.HeldWeapon, request.Position.Value);
            }
            else
            {
                player?.SyncDropWeapon();
            }
        });
        router.On<SpawnWeaponRequest>(static (_, request) =>
        {
            foreach (var weapon in request.Weapons)
            {
                MultiPlayerMgr.ins?.SyncSpawnWeapon(GetNextId(), weapon.Weapon, weapon.Position.Value);
            }
        });
        return router;
    }

    /// <summary>
    /// Shares the manager's counter with other spawned objects; it is raised before it is returned,
    /// so 30 gives 31. Without a manager the result is 0.
    /// </summary>
    private static int GetNextId() => MultiPlayerMgr.ins?.AutoGenSpawnIdBaseOnThisMap() ?? 0;
}
