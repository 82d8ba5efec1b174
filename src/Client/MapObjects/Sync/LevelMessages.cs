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
                    thing.HasPose = true;
                    thing.SyncNewTransform(pose.Position.Value, pose.Up.Value);
                }
                else
                {
                    room.SyncWeaponPlace(pose.Id, pose.Position.Value);
                }
            }
        });
        On<MapObjectPose>(static (room, m) => Find(room, m.Id)?.SyncNewTransform(m.Position.Value, m.Up.Value));
        On<MapCommand>(static (room, m) =>
        {
            if (room.Past.IsMissing)
            {
                room.Past.Keep(m);
            }
            else
            {
                Find(room, m.Id)?.SyncMapCustomCmd(m.Command);
            }
        });
        On<MapTakeDamage>(static (room, m) => Find(room, m.Id)?.SyncTakeDamage(m.DamageType, m.Uuid, m.NewHp));
        On<DestroyPiece>(static (room, m) =>
        {
            if (room.Past.IsMissing)
            {
                room.Past.Keep(m);
            }
            else
            {
                room.SyncGameDestroyPiece(m.SpawnId, m.Force.Value, m.Multiplier);
            }
        });
        On<SpawnObject>(static (room, m) => room.SyncSpawnObject(m.Id, m.AssetId, m.Position.Value, m.Direction.Value));

        void On<T>(Action<MultiPlayerMgr, T> handler) => on.On<T>((room, message) =>
        {
            if (!room.Past.IsBetweenLevels)
            {
                handler(room, message);
            }
        });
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
