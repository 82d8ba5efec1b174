using Client.MapObjects;
using Client.Weapons;
using Wire.Battle;

namespace Client.Multiplayer;

/// <summary>Sends the poses of the level's objects from the host, ten times a second.</summary>
internal sealed class PoseBatch(MultiPlayerMgr manager)
{
    public const float Interval = 0.1f;

    private float _timeSinceSend;
    private MsgStream? _message;
    private int _count;

    public void Run()
    {
        _timeSinceSend += Time.unscaledDeltaTime;
        if (_timeSinceSend < Interval)
        {
            return;
        }
        _timeSinceSend %= Interval;
        if (!IBattleConnection.Live.IsNetwork || !IBattleConnection.Live.IsHost)
        {
            return;
        }
        foreach (var item in manager.LooseObjects)
        {
            Add(item);
        }
        foreach (var item in manager.MapObjects)
        {
            Add(item);
        }
        foreach (var weapon in manager.LooseWeapons)
        {
            if (weapon.GetComponent<WeaponArmer>() is { } looseWeapon)
            {
                Add(looseWeapon.SpawnId, weapon.transform.position, weapon.transform.up);
            }
        }
        // Sent even if it is empty: latecomers count these messages, and then remove the objects that got no pose.
        _message ??= MsgStream.Create(MsgType.UPDATE_TRANSFORM);
        Send();
    }

    private void Add(SyncableObjectBase item)
    {
        if (item == null)
        {
            return;
        }
        // Sends nothing yet: the object records its pose if other clients need it.
        item.SendNewTransform();
        if (!item.WillSendNewTransform)
        {
            return;
        }
        item.WillSendNewTransform = false;
        Add(item.id, item.lastSendPosition, item.lastSendRotation);
    }

    private void Add(int id, Vector3 position, Vector3 up)
    {
        _message ??= MsgStream.Create(MsgType.UPDATE_TRANSFORM);
        Poses.Add(_message, new Pose((short)id, new(position), new(up)));
        if (++_count == Poses.MaxPerMessage)
        {
            Send();
        }
    }

    private void Send()
    {
        if (_message is { } message)
        {
            (_message, _count) = (null, 0);
            IBattleConnection.Live.Broadcast(message);
        }
    }
}
