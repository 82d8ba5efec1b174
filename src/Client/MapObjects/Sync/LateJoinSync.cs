using System.Collections;
using Client.Multiplayer;

namespace Client.MapObjects;

/// <summary>
/// Brings a level up to date for a player who joins while it is running. Messages that arrive before it is loaded are applied afterwards, in their order.
/// Objects that the host moves are removed if it sends no poses for them any more.
/// </summary>
public sealed class LateJoinSync(MultiPlayerMgr room)
{
    /// <summary>Real seconds to wait for poses; the host sends each of them ten times a second.</summary>
    private const float ListeningTime = 0.6f;

    /// <summary>With fewer messages than this, a missing pose may just be a lost one.</summary>
    private const int EnoughPoses = 3;

    /// <summary>Real seconds without poses after which the host counts as silent: even at a low frame rate it sends them more often.</summary>
    private const float Silence = 0.3f;

    private readonly List<(Action<float> Callback, double ReceivedAt, bool IsOutdated)> _waiting = [];
    private Stage _stage;
    private int _poses;
    private double _lastPoses = double.NegativeInfinity;

    private enum Stage
    {
        Runs,
        BetweenLevels,
        Missing,
        CatchingUp,
    }

    /// <summary>The level runs elsewhere, but not here yet, so messages about it have to wait.</summary>
    public bool IsMissing => _stage == Stage.Missing;

    /// <summary>
    /// The last level was removed here, and the next one hasn't begun. A slower host still sends messages about the last one, whose ids are given anew.
    /// </summary>
    public bool IsBetweenLevels => _stage == Stage.BetweenLevels;

    /// <summary>Whether messages are being applied that arrived before the level ran here.</summary>
    public bool IsCatchingUp => _stage == Stage.CatchingUp;

    /// <summary>Whether the host's snapshot of the match is still to come.</summary>
    public bool IsUnknown { get; set; }

    /// <summary>Whether the snapshot has just arrived; what didn't fit into it comes next.</summary>
    public bool IsBeingTold { get; set; }

    /// <summary>Whether the message being applied is older than the snapshot: an object that it created may be gone, or else comes again.</summary>
    public bool IsOld { get; private set; }

    /// <summary>Called when the last level is removed.</summary>
    public void Leave()
    {
        _waiting.Clear();
        _stage = Stage.BetweenLevels;
    }

    /// <summary>Called when the level already runs elsewhere, and this client has to catch up.</summary>
    public void Begin()
    {
        _waiting.Clear();
        _stage = Stage.Missing;
        IsUnknown = true;
    }

    /// <summary>Called when the level runs here: applies the messages that have arrived before.</summary>
    public void Arrive()
    {
        if (IsMissing)
        {
            _stage = Stage.CatchingUp;
            foreach (var (learn, heard, isOld) in _waiting)
            {
                IsOld = isOld;
                Guard.Call(() => learn((float)(Time.unscaledTime - heard)));
            }
            IsOld = false;
            _waiting.Clear();
            // Objects that they have created again may be gone by now.
            room.StartCoroutine(Listen());
        }
        _stage = Stage.Runs;
    }

    /// <summary>Calls back as soon as the level runs here, with the seconds that have passed since this call.</summary>
    public void WhenLoaded(Action<float> learn)
    {
        if (IsMissing)
        {
            _waiting.Add((learn, Time.unscaledTime, IsUnknown));
        }
        else
        {
            learn(0);
        }
    }

    /// <summary>Whether poses keep coming, so that objects without any don't exist on the host.</summary>
    public bool IsHostTelling => Time.unscaledTime - _lastPoses < Silence;

    public void NotePoses()
    {
        _poses++;
        _lastPoses = Time.unscaledTime;
    }

    /// <summary>A coroutine for when the level is built: removes objects that are gone on the host.</summary>
    public IEnumerator Listen()
    {
        _poses = 0;
        // Objects that are added only now may have no pose yet.
        var things = room.LooseObjects.Concat<SyncableObjectBase>(room.MapObjects).ToArray();
        yield return new WaitForSecondsRealtime(ListeningTime);
        if (_poses < EnoughPoses || IBattleConnection.Live.IsHost)
        {
            yield break;
        }
        foreach (var thing in things)
        {
            if (thing != null && thing.IsLedByPose && !thing.HasPose)
            {
                thing.ForgetLevelNumber();
                Object.Destroy(thing.gameObject);
            }
        }
    }
}
