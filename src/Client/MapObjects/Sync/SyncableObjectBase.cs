namespace Client.MapObjects;

/// <summary>Something in a level that is known by the same number on every player's machine.</summary>
public abstract class SyncableObjectBase : ScriptBehaviour, ILevelPart
{
    /// <summary>0 until the level is numbered.</summary>
    [NotCopied] public int id;

    /// <summary>The host's pose for the next batch.</summary>
    [NotCopied] public Vector3 lastSendPosition;

    /// <summary>Where up is for the object: in a world seen from the side that says how it is turned.</summary>
    [NotCopied] public Vector3 lastSendRotation;

    /// <summary>A pose waits to be sent; who sends it takes this back.</summary>
    [NotCopied] public bool WillSendNewTransform;

    /// <summary>The host has told where it is.</summary>
    [NotCopied] public bool HasPose { get; set; }

    /// <summary>The host tells all the time where it is.</summary>
    public abstract bool IsLedByPose { get; }

    public abstract LevelPartKind Kind { get; }

    /// <summary>On the host, each time a batch of poses is put together.</summary>
    public abstract void SendNewTransform();

    /// <summary>On the other machines: the host's pose has arrived.</summary>
    public abstract void SyncNewTransform(Vector3 position, Vector3 up);

    public abstract void SetLevelNumber(int number);

    public abstract void SetLevelRunning(bool running);

    public abstract void ForgetLevelNumber();

    protected void RecordPose()
    {
        (lastSendPosition, lastSendRotation) = (transform.position, transform.up);
        WillSendNewTransform = true;
    }
}
