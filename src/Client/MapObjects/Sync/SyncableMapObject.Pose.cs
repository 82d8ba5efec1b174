using Client.Multiplayer;

namespace Client.MapObjects;

/// <content>Sends the object's pose on the host, and follows it on the other clients.</content>
public abstract partial class SyncableMapObject
{
    /// <summary>How a client follows the host's poses.</summary>
    public enum RotationMethod
    {
        /// <summary>Closes a part of the distance in each frame.</summary>
        Lerping,

        /// <summary>Moves there at constant speed.</summary>
        Adding,
    }

    /// <summary>Whether followers keep their own position.</summary>
    public bool IgnorePosition;

    /// <summary>Whether followers keep their own rotation.</summary>
    public bool IgnoreRotartion;

    /// <summary>With <see cref="RotationMethod.Lerping"/>, the part of a turn that is made up for in a second; some movers turn by it too.</summary>
    public float rotateSpeed = 4;

    [NotCopied] public RotationMethod method = RotationMethod.Adding;

    private bool _follows = true;
    private bool _sendTransformPause;
    private float _sendTimeInterval = 0.2f;
    private float _sendTime;

    public override bool IsLedByPose => (mSyncMapObjectType & SyncMapObjectType.Lerp_Linear) != 0;

    public void EnableLerping() => _follows = true;

    public void DisableLerping() => _follows = false;

    /// <summary>The seconds between two poses, for an object that sends them by itself.</summary>
    public float SendTimeIntervale
    {
        set => _sendTimeInterval = value;
    }

    public void PauseSendTransform() => _sendTransformPause = true;

    public void ResumeSendTransform() => _sendTransformPause = false;

    /// <summary>Call it in each frame for an object that sends its poses by itself instead of with the batches.</summary>
    public void TickSyncTransform()
    {
        _sendTime += Time.unscaledDeltaTime;
        if (_sendTime >= _sendTimeInterval)
        {
            _sendTime = 0;
            if (!_sendTransformPause)
            {
                SendNewTransform();
            }
        }
    }

    public override void SendNewTransform()
    {
        if (IBattleConnection.Live.IsNetwork && IsLedByPose)
        {
            RecordPose();
        }
    }

    private void KeepPose()
    {
        if (!IsLedByPose)
        {
            return;
        }
        if (GetComponent<Rigidbody>() is { } body)
        {
            body.isKinematic = !IsHost;
        }
        if (IsHost || !_follows || Follower is not { } follower)
        {
            return;
        }
        if (method == RotationMethod.Adding)
        {
            follower.GoOn(Time.deltaTime, !IgnorePosition, !IgnoreRotartion);
        }
        else
        {
            follower.Approach(Time.deltaTime, rotateSpeed, !IgnorePosition, !IgnoreRotartion);
        }
    }
}
