using Client.Multiplayer;
using Wire.Battle;

namespace Client.MapObjects;

/// <summary>Handles the host's messages about the objects of the level.</summary>
internal static class LevelMessages
{
    public static void Register(MessageRouter<MultiPlayerMgr> on)
    {
        on.OnRaw(new MessageAttribute(MsgType.UPDATE_TRANSFORM), static (room, poses) =>
        {
            if (room.LateJoin.IsBetweenLevels)
            {
                return;
            }
            room.LateJoin.NotePoses();
            while (Poses.TryReadNext(poses, out var pose))
            {
                SyncableObjectBase? thing = room.GetSyncObject(pose.Id);
                thing ??= room.GetSyncMapObject(pose.Id);
                if (thing is not null)
                {
                    thing.SyncNewTransform(pose.Position.Value, pose.Up.Value);
                    if (room.LateJoin.IsMissing)
                    {
                        // If it moved there only when the level starts here, it would push fighters about.
                        thing.transform.position = new(thing.transform.position.x, pose.Position.Value.Y, pose.Position.Value.Z);
                    }
                }
                else
                {
                    room.SyncWeaponPlace(pose.Id, pose.Position.Value);
                }
            }
        });
        on.OnLevel<MapObjectPose>(static (room, m) => Find(room, m.Id)?.SyncNewTransform(m.Position.Value, m.Up.Value));
        on.OnLevel<MapCommand>(Obey);
        SpawnLog.Router.On<MapCommand>(Obey);
        on.On<AdditionalSpawns>(static (room, more) =>
        {
            if (room.LateJoin.IsBeingTold)
            {
                room.Spawns.ReadRemaining(more);
            }
        });
        on.OnLevel<MapTakeDamage>(static (room, m) => Find(room, m.Id)?.SyncTakeDamage(m.DamageType, m.Uuid, m.NewHp));
        on.OnLevel<DestroyPiece>(static (room, m) => room.SyncGameDestroyPiece(m.SpawnId, m.Force.Value, m.Multiplier));
        // Doesn't wait for the level: by then the projectile has hit something elsewhere.
        on.On<SpawnObject>(static (room, m) =>
        {
            if (!room.LateJoin.IsBetweenLevels)
            {
                room.SyncSpawnObject(m.Id, m.AssetId, m.Position.Value, m.Direction.Value);
            }
        });
    }

    /// <summary>Handles messages that need the level. They wait until it runs here, and are dropped between two levels.</summary>
    public static void OnLevel<T>(this MessageRouter<MultiPlayerMgr> on, Action<MultiPlayerMgr, T> handler) => on.On<T>((room, message) =>
    {
        if (room.LateJoin.IsMissing)
        {
            Wait(room, message, handler);
        }
        else if (!room.LateJoin.IsBetweenLevels)
        {
            handler(room, message);
        }
    });

    // A method of its own, so that nothing is allocated for messages that needn't wait.
    private static void Wait<T>(MultiPlayerMgr room, T message, Action<MultiPlayerMgr, T> handler) => room.LateJoin.WhenLoaded(_ => handler(room, message));

    private static void Obey(MultiPlayerMgr room, MapCommand order)
    {
        if (Find(room, order.Id) is { } thing && (thing.CanCatchUp || !room.LateJoin.IsOld))
        {
            thing.SyncMapCustomCmd(order.Command);
        }
    }

    private static SyncableMapObject? Find(MultiPlayerMgr room, int id)
    {
        var thing = room.GetSyncMapObject(id);
        if (thing == null)
        {
            Debug.LogWarning(" can not find map obj id=" + id);
            return null;
        }
        return thing;
    }
}
