using Client.Links;
using Wire.Battle;

namespace Client.MapObjects;

/// <summary>What the host tells about the things of the level.</summary>
internal static class LevelMessages
{
    public static void Register(MessageRouter<MultiPlayerMgr> on)
    {
        on.OnRaw(new MessageAttribute(MsgType.UPDATE_TRANSFORM), static (room, poses) =>
        {
            if (room.Past.IsBetweenLevels)
            {
                return;
            }
            room.Past.NotePoses();
            while (Poses.TryTake(poses, out var pose))
            {
                SyncableObjectBase? thing = room.GetSyncObject(pose.Id);
                thing ??= room.GetSyncMapObject(pose.Id);
                if (thing is not null)
                {
                    thing.SyncNewTransform(pose.Position.Value, pose.Up.Value);
                    if (room.Past.IsMissing)
                    {
                        // Later it would push about whoever is in its way there.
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
        LevelBirths.Words.On<MapCommand>(Obey);
        on.On<MoreBirths>(static (room, more) =>
        {
            if (room.Past.IsBeingTold)
            {
                room.Births.LearnRest(more);
            }
        });
        on.OnLevel<MapTakeDamage>(static (room, m) => Find(room, m.Id)?.SyncTakeDamage(m.DamageType, m.Uuid, m.NewHp));
        on.OnLevel<DestroyPiece>(static (room, m) => room.SyncGameDestroyPiece(m.SpawnId, m.Force.Value, m.Multiplier));
        // A shot has hit something before anybody could hear of it later.
        on.On<SpawnObject>(static (room, m) =>
        {
            if (!room.Past.IsBetweenLevels)
            {
                room.SyncSpawnObject(m.Id, m.AssetId, m.Position.Value, m.Direction.Value);
            }
        });
    }

    /// <summary>For what needs the level: it waits until that stands here.</summary>
    public static void OnLevel<T>(this MessageRouter<MultiPlayerMgr> on, Action<MultiPlayerMgr, T> handler) => on.On<T>((room, message) =>
    {
        if (room.Past.IsMissing)
        {
            Wait(room, message, handler);
        }
        else if (!room.Past.IsBetweenLevels)
        {
            handler(room, message);
        }
    });

    // On its own, so that nothing is kept for messages that needn't wait.
    private static void Wait<T>(MultiPlayerMgr room, T message, Action<MultiPlayerMgr, T> handler) => room.Past.WhenThere(_ => handler(room, message));

    private static void Obey(MultiPlayerMgr room, MapCommand order)
    {
        if (Find(room, order.Id) is { } thing && (thing.CanCatchUp || !room.Past.IsOld))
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
