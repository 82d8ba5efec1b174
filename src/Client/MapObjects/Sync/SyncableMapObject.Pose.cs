using Client.Multiplayer;

namespace Client.MapObjects;

/// <content>Sends the object's pose on the host, and follows it on the other clients.</content>
public abstract partial class SyncableMapObject
{
    /// <summary>How a client follows the host's poses.</summary>
    public enum RotationMethod
    {
        /// <summary>Closes a part of the distance in each frame.</summary>
        Smooth,

        /// <summary>Moves there at constant speed.</summary>
        Linear,
    }

    /// <summary>Whether the other clients ignore the position that the host sends.</summary>
    public bool IgnorePosition;

    /// <summary>Whether the other clients ignore the rotation that the host sends.</summary>
    public bool IgnoreRotartion;

    /// <summary>With <see cref="RotationMethod.Smooth"/>, the turn speed for each degree of difference; some movers use it as their turn speed.</summary>
    public float rotateSpeed = 4;

    [NotCloned] public RotationMethod method = RotationMethod.Linear;

    private bool _isFollowing = true;
    private bool _isSendingPaused;
    private float _sendTimeInterval = 0.2f;
    private float _sendTime;

    public override bool SendsPoseContinuously => (mSyncMapObjectType & SyncMapObjectType.Lerp_Linear) != 0;

    public void EnableLerping() => _isFollowing = true;

    public void DisableLerping() => _isFollowing = false;

    /// <summary>The seconds between two poses that <see cref="TickSyncTransform"/> records.</summary>
    public float SendTimeIntervale
    {
        set => _sendTimeInterval = value;
    }

    /// <summary>Affects only <see cref="TickSyncTransform"/>.</summary>
    public void PauseSendTransform() => _isSendingPaused = true;

    public void ResumeSendTransform() => _isSendingPaused = false;

    /// <summary>Records the pose at an interval of its own. The game doesn't need it: each batch of poses records it anyway.</summary>
    public void TickSyncTransform()
    {
        _sendTime += Time.unscaledDeltaTime;
        if (_sendTime >= _sendTimeInterval)
        {
            _sendTime = 0;
            if (!_isSendingPaused)
            {
                SendNewTransform();
            }
        }
    }

    public override void SendNewTransform()
    {
        if (IBattleConnection.Live.IsNetwork && SendsPoseContinuously)
        {
            RecordPose();
        }
    }

    private void UpdatePose()
    {
        if (!SendsPoseContinuously)
        {
            return;
        }
        if (GetComponent<Rigidbody>() is { } body)
        {
            body.isKinematic = !IsHost;
        }
        if (IsHost || !_isFollowing || Follower is not { } follower)
        {
            return;
        }
        if (method == RotationMethod.Linear)
        {
            follower.MoveLinearly(Time.deltaTime, !IgnorePosition, !IgnoreRotartion);
        }
        else
        {
            follower.MoveSmoothly(Time.deltaTime, rotateSpeed, !IgnorePosition, !IgnoreRotartion);
        }
    }
}
