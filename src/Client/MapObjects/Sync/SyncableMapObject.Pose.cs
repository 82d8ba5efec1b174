using Client.Links;

namespace Client.MapObjects;

/// <content>The host moves what is synchronised by its pose; on the other machines it follows.</content>
public abstract partial class SyncableMapObject
{
    /// <summary>How a machine follows the host's poses.</summary>
    public enum RotationMethod
    {
        /// <summary>Glides to the last one.</summary>
        Lerping,

        /// <summary>Goes there evenly.</summary>
        Adding,
    }

    /// <summary>Followers leave its place alone.</summary>
    public bool IgnorePosition;

    /// <summary>Followers leave its turning alone.</summary>
    public bool IgnoreRotartion;

    /// <summary>The part of a turn that a gliding follower makes up for in a second; some movers turn by it too.</summary>
    public float rotateSpeed = 4;

    [NotCopied] public RotationMethod method = RotationMethod.Adding;

    private bool _follows = true;
    private bool _sendTransformPause;
    private float _sendTimeInterval = 0.2f;
    private float _sendTime;

    public override bool IsLedByPose => (mSyncMapObjectType & SyncMapObjectType.Lerp_Linear) != 0;

    public void EnableLerping() => _follows = true;

    public void DisableLerping() => _follows = false;

    /// <summary>The seconds between two poses, for an object that keeps its own time.</summary>
    public float SendTimeIntervale
    {
        set => _sendTimeInterval = value;
    }

    public void PauseSendTransform() => _sendTransformPause = true;

    public void ResumeSendTransform() => _sendTransformPause = false;

    /// <summary>Once a frame, for an object that keeps its own time and not that of the batches.</summary>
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
        if (IBattleLink.Live.IsNetwork && IsLedByPose)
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
