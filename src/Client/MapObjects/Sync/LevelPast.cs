using System.Collections;
using Client.Match;
using Wire.Battle;

namespace Client.MapObjects;

/// <summary>
/// For whoever comes into a running level: what has happened to it before it stood here. Broken walls and the like are told again; of what the
/// host moves, all is gone that it doesn't speak of any more.
/// </summary>
public sealed class LevelPast(MultiPlayerMgr room)
{
    /// <summary>Real seconds to listen to the host, who speaks of everything ten times in each.</summary>
    private const float ListeningTime = 0.6f;

    /// <summary>After fewer messages its silence proves nothing.</summary>
    private const int EnoughPoses = 3;

    private readonly List<DestroyPiece> _broken = [];
    private readonly Dictionary<int, MapCommand> _commands = [];
    private readonly List<(Action<float> Learn, float Heard)> _waiting = [];
    private int _poses;

    /// <summary>The level isn't ready for what is told of it.</summary>
    public bool IsMissing { get; private set; }

    /// <summary>The host hasn't told yet how the match stands.</summary>
    public bool IsUnknown { get; set; }

    public void Begin()
    {
        Forget();
        IsMissing = IsUnknown = true;
    }

    public void Forget()
    {
        _broken.Clear();
        _commands.Clear();
        _waiting.Clear();
        IsMissing = false;
    }

    /// <summary>Does it when the level runs here, with the seconds that have passed since.</summary>
    public void WhenThere(Action<float> learn)
    {
        if (IsMissing)
        {
            _waiting.Add((learn, Time.unscaledTime));
        }
        else
        {
            learn(0);
        }
    }

    public void Keep(in DestroyPiece piece) => _broken.Add(piece);

    public void Keep(in MapCommand command) => _commands[command.Id] = command;

    public void NotePoses() => _poses++;

    /// <summary>A task, as soon as the level is built: takes away what is gone.</summary>
    public IEnumerator Listen()
    {
        _poses = 0;
        yield return new WaitForSecondsRealtime(ListeningTime);
        if (_poses < EnoughPoses || IBattleLink.Live.IsHost)
        {
            yield break;
        }
        foreach (var thing in room.LooseObjects.Concat<SyncableObjectBase>(room.MapObjects).ToArray())
        {
            if (thing != null && thing.IsLedByPose && !thing.HasPose)
            {
                thing.ForgetLevelNumber();
                Object.Destroy(thing.gameObject);
            }
        }
    }

    /// <summary>The level runs here now.</summary>
    public void CatchUp()
    {
        IsMissing = false;
        foreach (var piece in _broken)
        {
            room.SyncGameDestroyPiece(piece.SpawnId, piece.Force.Value, piece.Multiplier);
        }
        foreach (var command in _commands.Values)
        {
            if (room.GetSyncMapObject(command.Id).Alive() is { CanCatchUp: true } thing)
            {
                thing.SyncMapCustomCmd(command.Command);
            }
        }
        foreach (var (learn, heard) in _waiting)
        {
            learn(Time.unscaledTime - heard);
        }
        Forget();
    }
}
