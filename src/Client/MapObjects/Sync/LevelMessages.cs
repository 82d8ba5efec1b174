using Client.Multiplayer;
using Wire.Battle;

namespace Client.MapObjects;

/// <summary>Handles the host's messages about the objects of the level.</summary>
internal static class LevelMessages
{
    public static void Register(MessageRouter<MultiPlayerMgr> router)
    {
        router.OnRaw(new MessageAttribute(MsgType.UPDATE_TRANSFORM), static (manager, poses) =>
        {
            if (manager.LateJoin.IsBetweenLevels)
            {
                return;
            }
            manager.LateJoin.OnPosesReceived();
            while (Poses.TryReadNext(poses, out var pose))
            {
                SyncableObjectBase? obj = manager.GetSyncObject(pose.Id);
                obj ??= manager.GetSyncMapObject(pose.Id);
                if (obj is not null)
                {
                    obj.SyncNewTransform(pose.Position.Value, pose.Up.Value);
                    if (manager.LateJoin.AwaitsLevel)
                    {
                        // If it moved there only when the level starts here, it would push fighters about.
                        obj.transform.position = new(obj.transform.position.x, pose.Position.Value.Y, pose.Position.Value.Z);
                    }
                }
                else
                {
                    manager.SyncWeaponPosition(pose.Id, pose.Position.Value);
                }
            }
        });
        router.OnLevelMessage<MapObjectPose>(static (manager, m) => Find(manager, m.Id)?.SyncNewTransform(m.Position.Value, m.Up.Value));
        router.OnLevelMessage<MapObjectCommand>(HandleCommand);
        SpawnLog.ReplayRouter.On<MapObjectCommand>(HandleCommand);
        // The rest of a snapshot that was too long for one message.
        router.On<AdditionalSpawns>(static (manager, spawns) =>
        {
            if (manager.LateJoin.AwaitsAdditionalSpawns)
            {
                manager.Spawns.ReadAdditional(spawns);
            }
        });
        router.OnLevelMessage<MapObjectTakeDamage>(static (manager, m) => Find(manager, m.Id)?.SyncTakeDamage(m.DamageType, m.AttackerUuid, m.NewHp));
        router.OnLevelMessage<BreakWallPiece>(static (manager, m) => manager.SyncGameDestroyPiece(m.SpawnId, m.Force.Value, m.Multiplier));
        // Doesn't wait for the level: by then the projectile has already hit on the other clients.
        router.On<SpawnObject>(static (manager, m) =>
        {
            if (!manager.LateJoin.IsBetweenLevels)
            {
                manager.SyncSpawnObject(m.Id, m.AssetId, m.Position.Value, m.Direction.Value);
            }
        });
    }

    /// <summary>Handles messages that need the level. They wait until it runs here, and are dropped between two levels.</summary>
    public static void OnLevelMessage<T>(this MessageRouter<MultiPlayerMgr> router, Action<MultiPlayerMgr, T> handler) => router.On<T>((manager, message) =>
    {
        if (manager.LateJoin.AwaitsLevel)
        {
            HandleWhenLoaded(manager, message, handler);
        }
        else if (!manager.LateJoin.IsBetweenLevels)
        {
            handler(manager, message);
        }
    });

    // A method of its own, so that nothing is allocated for messages that needn't wait.
    private static void HandleWhenLoaded<T>(MultiPlayerMgr manager, T message, Action<MultiPlayerMgr, T> handler) =>
        manager.LateJoin.RunWhenLoaded(_ => handler(manager, message));

    private static void HandleCommand(MultiPlayerMgr manager, MapObjectCommand command)
    {
        if (Find(manager, command.Id) is { } obj && (obj.ReplaysLastCommand || !manager.LateJoin.IsMessageOutdated))
        {
            obj.SyncMapCustomCmd(command.Command);
        }
    }

    private static SyncableMapObject? Find(MultiPlayerMgr manager, int id)
    {
        var obj = manager.GetSyncMapObject(id);
        if (obj == null)
        {
            Debug.LogWarning(" can not find map obj id=" + id);
            return null;
        }
        return obj;
    }
}
