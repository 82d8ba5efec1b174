using System.Collections;
using Client.Multiplayer;

namespace Client.MapObjects;

/// <summary>
/// Brings a level up to date for a player who joins while it is running. Messages that need the level wait until it runs here, and keep their order.
/// Objects that the host should move are removed if no pose arrives for them, since they no longer exist there.
/// </summary>
/// <param name="manager">The synchronized objects of the match.</param>
public sealed class LateJoinSync(MultiPlayerMgr manager)
{
    /// <summary>Real seconds to wait for poses; the host sends those of each object ten times a second.</summary>
    private const float PoseWaitSeconds = 0.6f;

    /// <summary>With fewer messages than this, a missing pose may just be a lost one.</summary>
    private const int MinPoseMessages = 3;

    /// <summary>Real seconds without poses after which the host counts as silent: even at a low frame rate it sends them more often.</summary>
    private const float HostSilenceTimeout = 0.3f;

    private readonly List<(Action<float> Callback, double ReceivedAt, bool IsOutdated)> _pendingActions = [];
    private Stage _stage;
    private int _poseMessageCount;
    private double _lastPoseTime = double.NegativeInfinity;

    private enum Stage
    {
        Running,
        BetweenLevels,
        Missing,
        CatchingUp,
    }

    /// <summary>Whether the level runs on other clients, but not here yet, so that messages about it have to wait.</summary>
    public bool AwaitsLevel => _stage == Stage.Missing;

    /// <summary>
    /// Whether the previous level was removed here, and the next one hasn't started. A slower host still sends messages about the old
    /// objects, whose ids are reused.
    /// </summary>
    public bool IsBetweenLevels => _stage == Stage.BetweenLevels;

    /// <summary>Whether messages are being applied that arrived before the level ran here.</summary>
    public bool IsCatchingUp => _stage == Stage.CatchingUp;

    /// <summary>Whether this client still needs the host's whole snapshot of the match.</summary>
    public bool AwaitsSnapshot { get; set; }

    /// <summary>Whether the snapshot has just arrived, and the rest that didn't fit into it may follow.</summary>
    public bool AwaitsAdditionalSpawns { get; set; }

    /// <summary>Whether the message being applied is older than the snapshot: its object may no longer exist, or the snapshot creates it again.</summary>
    public bool IsMessageOutdated { get; private set; }

    /// <summary>Called when the previous level is removed.</summary>
    public void OnLevelRemoved()
    {
        _pendingActions.Clear();
        _stage = Stage.BetweenLevels;
    }

    /// <summary>Called when the level already runs on other clients, and this one has to catch up.</summary>
    public void MarkLevelMissing()
    {
        _pendingActions.Clear();
        _stage = Stage.Missing;
        AwaitsSnapshot = true;
    }

    /// <summary>Called when the level runs here: applies the messages that have arrived before.</summary>
    public void OnLevelStarted()
    {
        if (AwaitsLevel)
        {
            _stage = Stage.CatchingUp;
            foreach (var (callback, receivedAt, isOutdated) in _pendingActions)
            {
                IsMessageOutdated = isOutdated;
                SafeInvoker.Call(() => callback((float)(Time.unscaledTime - receivedAt)));
            }
            IsMessageOutdated = false;
            _pendingActions.Clear();
            // Objects that these messages have created may no longer exist on the host.
            manager.StartCoroutine(RemoveObjectsMissingOnHost());
        }
        _stage = Stage.Running;
    }

    /// <summary>Calls back at once, or if the level is missing, as soon as it runs here; with the seconds that have passed since this call.</summary>
    public void RunWhenLoaded(Action<float> callback)
    {
        if (AwaitsLevel)
        {
            _pendingActions.Add((callback, Time.unscaledTime, AwaitsSnapshot));
        }
        else
        {
            callback(0);
        }
    }

    /// <summary>Whether the host still sends poses, so that objects without any don't exist there.</summary>
    public bool IsHostSendingPoses => Time.unscaledTime - _lastPoseTime < HostSilenceTimeout;

    public void OnPosesReceived()
    {
        _poseMessageCount++;
        _lastPoseTime = Time.unscaledTime;
    }

    /// <summary>Removes objects for which the host should send poses but doesn't: they are gone there. Start this coroutine when the level is built.</summary>
    public IEnumerator RemoveObjectsMissingOnHost()
    {
        _poseMessageCount = 0;
        // Objects that are added from now on may have no pose yet.
        var objects = manager.LooseObjects.Concat<SyncableObjectBase>(manager.MapObjects).ToArray();
        yield return new WaitForSecondsRealtime(PoseWaitSeconds);
        if (_poseMessageCount < MinPoseMessages || IBattleConnection.Live.IsHost)
        {
            yield break;
        }
        foreach (var obj in objects)
        {
            if (obj != null && obj.SendsPoseContinuously && !obj.HasPose)
            {
                obj.Unregister();
                Object.Destroy(obj.gameObject);
            }
        }
    }
}
