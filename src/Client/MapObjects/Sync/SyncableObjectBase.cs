using Client.Multiplayer;

namespace Client.MapObjects;

/// <summary>An object of a level that has the same id on every client.</summary>
public abstract class SyncableObjectBase : ScriptBehaviour, ISyncableObject
{
    /// <summary>0 until the level's objects get their ids.</summary>
    [NotCloned] public int id;

    /// <summary>Despite its name not sent yet: the position that the host sends with the next batch of poses.</summary>
    [NotCloned] public Vector3 lastSendPosition;

    /// <summary>The up direction to send with it. Objects turn only in the plane of the level, so it defines the whole rotation.</summary>
    [NotCloned] public Vector3 lastSendRotation;

    /// <summary>Whether the pose above waits to be sent; the sender resets this.</summary>
    [NotCloned] public bool WillSendNewTransform;

    /// <summary>Whether a pose has arrived from the host.</summary>
    public bool HasPose => Follower is not null;

    /// <summary>Moves it along the host's poses; null until the first one.</summary>
    protected PoseFollower? Follower { get; private set; }

    /// <summary>Whether the host's poses move it all the time on the other clients. Latecomers remove such an object if no pose arrives.</summary>
    public abstract bool SendsPoseContinuously { get; }

    public abstract SyncableObjectKind Kind { get; }

    /// <summary>Called on the host for each batch of poses: only records the pose, which is then sent with the batch.</summary>
    public abstract void SendNewTransform();

    /// <summary>Called on the other clients when a pose has arrived.</summary>
    public virtual void SyncNewTransform(Vector3 position, Vector3 up)
    {
        if (!IBattleConnection.Live.IsHost && up != Vector3.zero)
        {
            (Follower ??= new PoseFollower(transform)).SetTarget(position, up);
        }
    }

    public abstract void SetId(int number);

    public abstract void SetLevelRunning(bool running);

    public abstract void Unregister();

    protected void RecordPose()
    {
        (lastSendPosition, lastSendRotation) = (transform.position, transform.up);
        WillSendNewTransform = true;
    }
}
