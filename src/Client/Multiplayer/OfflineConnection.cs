using Client.Player;
using Client.Weapons;
using Wire.Battle;

namespace Client.Multiplayer;

/// <summary>Stands in for a connection: messages go nowhere, and requests to the server are granted at once.</summary>
public sealed class OfflineConnection : IBattleConnection
{
    private static readonly MessageRouter<SyncablePlayer?> Answers = MakeAnswers();

    public bool IsNetwork => false;

    public bool IsAlone => true;

    public bool IsHost => true;

    public void Send<T>(in T message) { }

    public void Broadcast(MsgStream message) => MsgStreamPool.DeAlloc(message);

    public MsgStream? PickOneMsg() => null;

    public void Ask<T>(in T request, SyncablePlayer? who = null)
    {
        var message = BattleMessage.Pack(request);
        var received = MsgStream.Create(message.Bytes.ToArray(), message.Bytes.Length);
        Answers.Route(who, received);
        MsgStreamPool.DeAlloc(message);
        MsgStreamPool.DeAlloc(received);
    }

    private static MessageRouter<SyncablePlayer?> MakeAnswers()
    {
        var on = new MessageRouter<SyncablePlayer?>();
        on.On<PickUpRequest>(static (who, request) =>
            who?.SyncPlayerWeaponPickUp(WeaponArmer.Find(request.ObjectId)?.WeaponIndex ?? 0, request.ObjectId));
        on.On<ThrowRequest>(static (who, request) => who?.SyncThrowWeapon(NextId(), request.Weapon, request.Position.Value, request.Direction.Value));
        on.On<DropRequest>(static (who, request) =>
        {
            if (request.Kind == DropWeaponType.SpawnNew)
            {
                who?.SyncDropWeapon(NextId(), who.HeldWeapon, request.Position.Value);
            }
            else
            {
                who?.SyncDropWeapon();
            }
        });
        on.On<SpawnWeaponRequest>(static (_, request) =>
        {
            foreach (var weapon in request.Weapons)
            {
                MultiPlayerMgr.ins?.SyncSpawnWeapon(NextId(), weapon.Weapon, weapon.Position.Value);
            }
        });
        return on;
    }

    private static int NextId() => MultiPlayerMgr.ins?.AutoGenSpawnIdBaseOnThisMap() ?? 0;
}
