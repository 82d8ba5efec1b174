using Client.Links;

namespace Client.MapObjects;

/// <summary>Something in a level that is known by the same number on every player's machine.</summary>
public abstract class SyncableObjectBase : ScriptBehaviour, ILevelPart
{
    /// <summary>0 until the level is numbered.</summary>
    [NotCopied] public int id;

    /// <summary>The place that the host sends with the next batch of poses.</summary>
    [NotCopied] public Vector3 lastSendPosition;

    /// <summary>The object's up direction, sent along. Things turn only in the plane of the level, so it tells the whole rotation.</summary>
    [NotCopied] public Vector3 lastSendRotation;

    /// <summary>The pose above waits to be sent; the sender sets this back.</summary>
    [NotCopied] public bool WillSendNewTransform;

    /// <summary>A pose has arrived from the host.</summary>
    public bool HasPose => Follower is not null;

    /// <summary>Leads it after the host's poses, from the first one on.</summary>
    protected PoseFollower? Follower { get; private set; }

    /// <summary>The host sends its pose all the time, not only commands.</summary>
    public abstract bool IsLedByPose { get; }

    public abstract LevelPartKind Kind { get; }

    /// <summary>On the host, each time a batch of poses is put together.</summary>
    public abstract void SendNewTransform();

    /// <summary>On the other machines: the host's pose has arrived.</summary>
    public virtual void SyncNewTransform(Vector3 position, Vector3 up)
    {
        if (!IBattleLink.Live.IsHost && up != Vector3.zero)
        {
            (Follower ??= new PoseFollower(transform)).Take(position, up);
        }
    }

    public abstract void SetLevelNumber(int number);

    public abstract void SetLevelRunning(bool running);

    public abstract void ForgetLevelNumber();

    protected void RecordPose()
    {
        (lastSendPosition, lastSendRotation) = (transform.position, transform.up);
        WillSendNewTransform = true;
    }
}
