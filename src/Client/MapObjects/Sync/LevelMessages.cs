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
            room.LateJoin.OnPosesReceived();
            while (Poses.TryReadNext(poses, out var pose))
            {
                SyncableObjectBase? obj = room.GetSyncObject(pose.Id);
                obj ??= room.GetSyncMapObject(pose.Id);
                if (obj is not null)
                {
                    obj.SyncNewTransform(pose.Position.Value, pose.Up.Value);
                    if (room.LateJoin.IsLevelMissing)
                    {
                        // If it moved there only when the level starts here, it would push fighters about.
                        obj.transform.position = new(obj.transform.position.x, pose.Position.Value.Y, pose.Position.Value.Z);
                    }
                }
                else
                {
                    room.SyncWeaponPosition(pose.Id, pose.Position.Value);
                }
            }
        });
        on.OnLevel<MapObjectPose>(static (room, m) => Find(room, m.Id)?.SyncNewTransform(m.Position.Value, m.Up.Value));
        on.OnLevel<MapObjectCommand>(HandleCommand);
        SpawnLog.Router.On<MapObjectCommand>(HandleCommand);
        on.On<AdditionalSpawns>(static (room, spawns) =>
        {
            if (room.LateJoin.AwaitsRemainingSpawns)
            {
                room.Spawns.ReadRemaining(spawns);
            }
        });
        on.OnLevel<MapObjectTakeDamage>(static (room, m) => Find(room, m.Id)?.SyncTakeDamage(m.DamageType, m.AttackerUuid, m.NewHp));
        on.OnLevel<BreakWallPiece>(static (room, m) => room.SyncGameDestroyPiece(m.SpawnId, m.Force.Value, m.Multiplier));
        // Doesn't wait for the level: by then the projectile has already hit on the other clients.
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
        if (room.LateJoin.IsLevelMissing)
        {
            HandleWhenLoaded(room, message, handler);
        }
        else if (!room.LateJoin.IsBetweenLevels)
        {
            handler(room, message);
        }
    });

    // A method of its own, so that nothing is allocated for messages that needn't wait.
    private static void HandleWhenLoaded<T>(MultiPlayerMgr room, T message, Action<MultiPlayerMgr, T> handler) =>
        room.LateJoin.RunWhenLoaded(_ => handler(room, message));

    private static void HandleCommand(MultiPlayerMgr room, MapObjectCommand command)
    {
        if (Find(room, command.Id) is { } obj && (obj.ReplaysLastCommand || !room.LateJoin.IsMessageOutdated))
        {
            obj.SyncMapCustomCmd(command.Command);
        }
    }

    private static SyncableMapObject? Find(MultiPlayerMgr room, int id)
    {
        var obj = room.GetSyncMapObject(id);
        if (obj == null)
        {
            Debug.LogWarning(" can not find map obj id=" + id);
            return null;
        }
        return obj;
    }
}
