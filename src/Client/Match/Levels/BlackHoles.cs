using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Maps;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Wire.Battle;

namespace Client.Match;

/// <summary>Ends levels that would never end: after a warning and a swirl, a black hole takes everybody who is left. The host decides when and where.</summary>
internal sealed class BlackHoles(GameMgr match) : ISnapshotPart
{
    private const float WarningBefore = 7;
    private const float SwirlBefore = 4;
    private const float WarningTime = 3;

    /// <summary>At the end of a match, the seconds by which the hole opens before its time.</summary>
    private const float LastBefore = 2;

    /// <summary>The distance within which the hole attracts everybody in a few seconds.</summary>
    private const float Reach = 60;

    /// <summary>The swirl is seen in front of everything.</summary>
    private const float SwirlDepth = -100;

    /// <summary>The height of the warning: players who have just died in a wide level are told above it that they are watching now.</summary>
    private const float BelowNews = -2.5f;

    /// <summary>Of warnings, swirls and holes at one time.</summary>
    private const int MostEffects = 12;

    private readonly List<GameObject> _effects = [];
    private float _timeLeft;
    private Stage _next;
    private Vector3 _blockHolePosition;

    /// <summary>The numbers are also sent over the network.</summary>
    private enum Stage
    {
        Hole,
        Warning,
        Swirl,

        /// <summary>There is a hole, and at the end of a match one is enough.</summary>
        None,

        /// <summary>There is a hole, and another one will follow in its time.</summary>
        AnotherHole,
    }

    private static float Period => DevConfig.GameMgrBlackHoleGenerateAfterSeconds;

    private List<PlayerRootScript> Standing => match.Players.Alive.FindAll(static fighter => fighter != null);

    public static void Register(MessageRouter<MultiPlayerMgr> on) =>
        on.On<SpawnBlackHole>(
            static (room, hole) => room.LateJoin.RunWhenLoaded(ago => GameMgr.ins?.BlackHoles.Follow((Stage)hole.Stage, hole.Position.Value, ago)));

    public void LevelBegins()
    {
        Clear();
        (_timeLeft, _next) = (match.Rules.BlackHoleTime is null ? Period : float.PositiveInfinity, Stage.Warning);
    }

    /// <summary>Called when the match is over. Behind the winners nobody would see the hole, but everybody would hear it, louder and louder.</summary>
    public void Close() => _effects.ForEach(static effect => effect.Alive()?.FetchComponent<ShrinkWithTime>());

    /// <summary>Lets the hole appear within so many seconds.</summary>
    public void Hurry(float seconds) => _timeLeft = Math.Min(_timeLeft, seconds);

    void ISnapshotPart.WriteTo(MMStream to)
    {
        to.WriteByte((byte)_next);
        to.WriteFloat(_timeLeft);
        to.WriteFloat(_blockHolePosition.y);
        to.WriteFloat(_blockHolePosition.z);
    }

    void ISnapshotPart.ReadFrom(MMStream from)
    {
        var (next, left, place) = ((Stage)from.ReadByte(), from.ReadFloat(), new Vector3(0, from.ReadFloat(), from.ReadFloat()));
        if (Enum.IsDefined(next) && !float.IsNaN(left) && place.IsVaild())
        {
            MultiPlayerMgr.ins!.LateJoin.RunWhenLoaded(ago =>
            {
                (_next, _timeLeft, _blockHolePosition) = (next, left - ago, place);
                Clear();
                if (next is Stage.None or Stage.AnotherHole)
                {
                    Show(Stage.Hole, place);
                }
            });
        }
    }

    /// <summary>All clients count the time, since each may become the host.</summary>
    public void Run()
    {
        if (!DevConfig.GameMgrBlackHoleGenerateEnabled || !match.GameHasStartForMap || MatchSetup.CurrentMode.IsLesson
            || match.topSceneLevelInfo is { mode: MapGameMode.Parkour } || !match.Rules.HasBlackHole)
        {
            return;
        }
        _timeLeft -= SharedTime.DeltaTime;
        if (match.Rules.BlackHoleTime is { } last && match.Clock.Most > 0)
        {
            Hurry(match.Clock.Left - last);
        }
        if (!IBattleConnection.Live.IsHost || _timeLeft >= TimeOf(_next))
        {
            return;
        }
        if (_next == Stage.Warning || _next == Stage.AnotherHole && IsTooFar(_blockHolePosition))
        {
            _blockHolePosition = SomewhereInTheLevel();
        }
        Send(_next == Stage.AnotherHole ? Stage.Hole : _next);
    }

    /// <summary>The remaining time at which a stage begins.</summary>
    private float TimeOf(Stage stage) => stage switch
    {
        Stage.Warning => WarningBefore,
        Stage.Swirl => SwirlBefore,
        Stage.None => float.NegativeInfinity,
        _ => match.Rules.BlackHoleTime is null ? 0 : LastBefore,
    };

    /// <summary>A place near the middle, or near a living fighter if the fight in a wide level is far away from there.</summary>
    private Vector3 SomewhereInTheLevel()
    {
        var range = DevConfig.GameMgrBlackHoleGenerateRange;
        var place = new Vector3(0, Random.Range(-range, range), Random.Range(-range, range));
        var all = Standing;
        return IsTooFar(place) ? place + all[Random.Range(0, all.Count)].hipRig.position with { x = 0 } : place;
    }

    /// <summary>True if there are living fighters, but the hole would reach none of them.</summary>
    private bool IsTooFar(Vector3 hole) =>
        Standing is { Count: > 0 } all && all.TrueForAll(fighter => (fighter.hipRig.position - hole).magnitude >= Reach);

    private void Clear()
    {
        _effects.ForEach(static effect => Object.Destroy(effect));
        _effects.Clear();
    }

    private void Send(Stage stage)
    {
        IBattleConnection.Live.Send(new SpawnBlackHole(new(_blockHolePosition), (int)stage));
        Follow(stage, _blockHolePosition);
    }

    private void Follow(Stage stage, Vector3 place, float ago = 0)
    {
        _blockHolePosition = place;
        _next = stage switch
        {
            Stage.Warning => Stage.Swirl,
            Stage.Swirl => Stage.Hole,
            _ => match.Rules.BlackHoleTime is null ? Stage.AnotherHole : Stage.None,
        };
        _timeLeft = stage == Stage.Hole ? Period - ago : _timeLeft;
        if (stage != Stage.Warning || ago < WarningTime)
        {
            Show(stage, place);
        }
    }

    private void Show(Stage stage, Vector3 place)
    {
        switch (stage)
        {
            case Stage.Hole:
                Make("Effects_BlackHole", place);
                break;
            case Stage.Warning:
                ShowWarning();
                break;
            case Stage.Swirl:
                Make("Effects_BlackHole_loop", place with { x = SwirlDepth });
                break;
        }
    }

    private void ShowWarning()
    {
        if (VictoryCelebration.ins is not null)
        {
            // It would cover the winner's name, and the level is over anyway.
            return;
        }
        if (Make("Effects_Blackhole_warning", Vector3.zero) is { } warning)
        {
            warning.AddComponent<DestroyAfterTime>().time = WarningTime;
            match.Banner.GiveWay(() => Object.Destroy(warning));
            // In wide levels the warning has to follow the camera.
            if (match.topSceneLevelInfo is { CurrentSerializeMap.map_expansion: not null } && Camera.main is { } camera)
            {
                warning.transform.SetParent(camera.transform);
                warning.transform.localPosition = new Vector3(0, BelowNews, warning.transform.localPosition.z);
            }
        }
        AudioEffectMgr.ins?.PostAudioEvent(AudioEvents.blackHole);
    }

    private GameObject? Make(string name, Vector3 place)
    {
        _effects.RemoveAll(static effect => effect == null);
        if (_effects.Count >= MostEffects)
        {
            return null;
        }
        var effect = EffectsLoader.ins?.LoadBattle(name);
        if (effect != null)
        {
            effect.transform.position = place;
            effect.FetchComponent<DestroyWhenSceneChanged>();
            _effects.Add(effect);
        }
        return effect;
    }
}
