using System.Collections;
using Client.Links;

namespace Client.MapObjects;

/// <summary>
/// Brings a level up to date for a player who joins while it is running. Messages that arrive before it is loaded are applied afterwards, in their order.
/// Objects that the host moves are removed if it sends no poses for them any more.
/// </summary>
public sealed class LevelPast(MultiPlayerMgr room)
{
    /// <summary>Real seconds to wait for poses; the host sends each of them ten times a second.</summary>
    private const float ListeningTime = 0.6f;

    /// <summary>With fewer messages than this, a missing pose may just be a lost one.</summary>
    private const int EnoughPoses = 3;

    /// <summary>Real seconds: a host that draws slowly still sends them more often.</summary>
    private const float Silence = 0.3f;

    private readonly List<(Action<float> Learn, double Heard, bool IsOld)> _waiting = [];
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
    /// The last level has gone from here, and the next one hasn't begun. A slower host still speaks of the last one, whose numbers are given anew.
    /// </summary>
    public bool IsBetweenLevels => _stage == Stage.BetweenLevels;

    /// <summary>What happens just now has happened elsewhere before the level ran here.</summary>
    public bool IsCatchingUp => _stage == Stage.CatchingUp;

    /// <summary>The host hasn't told yet how the match stands.</summary>
    public bool IsUnknown { get; set; }

    /// <summary>It has told just now: what its picture had no room for comes next.</summary>
    public bool IsBeingTold { get; set; }

    /// <summary>What happens just now was heard before the host told how the match stands: what it has made may be gone, and otherwise is told again.</summary>
    public bool IsOld { get; private set; }

    /// <summary>The last level goes.</summary>
    public void Leave()
    {
        _waiting.Clear();
        _stage = Stage.BetweenLevels;
    }

    /// <summary>The player is on the way to a level that runs already.</summary>
    public void Begin()
    {
        _waiting.Clear();
        _stage = Stage.Missing;
        IsUnknown = true;
    }

    /// <summary>The level runs here now. What was heard on the way to it happens.</summary>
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
            // What has been made again may be gone by now.
            room.StartCoroutine(Listen());
        }
        _stage = Stage.Runs;
    }

    /// <summary>Calls back as soon as the level runs here, with the seconds that have passed since this call.</summary>
    public void WhenThere(Action<float> learn)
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

    /// <summary>Poses keep coming, so what the host doesn't tell isn't there.</summary>
    public bool IsHostTelling => Time.unscaledTime - _lastPoses < Silence;

    public void NotePoses()
    {
        _poses++;
        _lastPoses = Time.unscaledTime;
    }

    /// <summary>A task, as soon as the level is built: takes away what is gone.</summary>
    public IEnumerator Listen()
    {
        _poses = 0;
        // Of what comes only now there may be no pose yet.
        var things = room.LooseObjects.Concat<SyncableObjectBase>(room.MapObjects).ToArray();
        yield return new WaitForSecondsRealtime(ListeningTime);
        if (_poses < EnoughPoses || IBattleLink.Live.IsHost)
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
