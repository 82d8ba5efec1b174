using Client.Core;
using Client.Data;
using Client.Links;
using Client.MapObjects;
using Client.Maps;
using Client.Player;
using Client.Presentation;
using Wire.Battle;

namespace Client.Match;

/// <summary>
/// Ends levels that would never end: a black hole takes whoever is left, first with a warning, then with a swirl. The host says when and where.
/// </summary>
internal sealed class BlackHoles(GameMgr match) : IPicturePart
{
    private const float WarningBefore = 7;
    private const float SwirlBefore = 4;
    private const float WarningTime = 3;

    /// <summary>At the end of a match the hole has to open before the time in which it rages.</summary>
    private const float LastBefore = 2;

    /// <summary>From so far away it draws everybody in within some seconds.</summary>
    private const float Reach = 60;

    /// <summary>The swirl is seen in front of everything.</summary>
    private const float SwirlDepth = -100;

    /// <summary>Whoever has just fallen in a wide level reads above it that they watch now.</summary>
    private const float BelowNews = -2.5f;

    /// <summary>Of warnings, swirls and holes at one time.</summary>
    private const int MostEffects = 12;

    private readonly List<GameObject> _effects = [];
    private float _timeLeft;
    private Stage _next;
    private Vector3 _blockHolePosition;

    /// <summary>The numbers travel.</summary>
    private enum Stage
    {
        Hole,
        Warning,
        Swirl,

        /// <summary>A hole is there, and at the end of a match one is enough.</summary>
        None,

        /// <summary>A hole is there, and another one comes in its time.</summary>
        AnotherHole,
    }

    private static float Period => DevConfig.GameMgrBlackHoleGenerateAfterSeconds;

    private List<PlayerRootScript> Standing => match.Players.Alive.FindAll(static fighter => fighter != null);

    public static void Register(MessageRouter<MultiPlayerMgr> on) =>
        on.On<SpawnBlackHole>(static (room, hole) => room.Past.WhenThere(ago => GameMgr.ins?.BlackHoles.Follow((Stage)hole.Stage, hole.Position.Value, ago)));

    public void LevelBegins()
    {
        Clear();
        (_timeLeft, _next) = (match.Rules.BlackHoleTime is null ? Period : float.PositiveInfinity, Stage.Warning);
    }

    /// <summary>The match is over. Nobody would see it behind the winners, but everybody hear it, louder and louder.</summary>
    public void Close() => _effects.ForEach(static effect => effect.Alive()?.FetchComponent<ShrinkWithTime>());

    /// <summary>It comes within so many seconds.</summary>
    public void Hurry(float seconds) => _timeLeft = Math.Min(_timeLeft, seconds);

    void IPicturePart.Describe(MMStream to)
    {
        to.WriteByte((byte)_next);
        to.WriteFloat(_timeLeft);
        to.WriteFloat(_blockHolePosition.y);
        to.WriteFloat(_blockHolePosition.z);
    }

    void IPicturePart.Learn(MMStream from)
    {
        var (next, left, place) = ((Stage)from.ReadByte(), from.ReadFloat(), new Vector3(0, from.ReadFloat(), from.ReadFloat()));
        if (Enum.IsDefined(next) && !float.IsNaN(left) && place.IsVaild())
        {
            MultiPlayerMgr.ins!.Past.WhenThere(ago =>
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

    /// <summary>All machines count the time, since each may have to go on as the host.</summary>
    public void Run()
    {
        if (!DevConfig.GameMgrBlackHoleGenerateEnabled || !match.GameHasStartForMap || MatchTicket.Played.IsLesson
            || match.topSceneLevelInfo is { mode: MapGameMode.Parkour } || !match.Rules.HasBlackHole)
        {
            return;
        }
        _timeLeft -= SharedTime.DeltaTime;
        if (match.Rules.BlackHoleTime is { } last && match.Clock.Most > 0)
        {
            Hurry(match.Clock.Left - last);
        }
        if (!IBattleLink.Live.IsHost || _timeLeft >= TimeOf(_next))
        {
            return;
        }
        if (_next == Stage.Warning || _next == Stage.AnotherHole && IsTooFar(_blockHolePosition))
        {
            _blockHolePosition = SomewhereInTheLevel();
        }
        Send(_next == Stage.AnotherHole ? Stage.Hole : _next);
    }

    /// <summary>With less time left it comes.</summary>
    private float TimeOf(Stage stage) => stage switch
    {
        Stage.Warning => WarningBefore,
        Stage.Swirl => SwirlBefore,
        Stage.None => float.NegativeInfinity,
        _ => match.Rules.BlackHoleTime is null ? 0 : LastBefore,
    };

    /// <summary>Near the middle. Where a wide level is fought out far away, it opens near somebody who still stands.</summary>
    private Vector3 SomewhereInTheLevel()
    {
        var range = DevConfig.GameMgrBlackHoleGenerateRange;
        var place = new Vector3(0, Random.Range(-range, range), Random.Range(-range, range));
        var all = Standing;
        return IsTooFar(place) ? place + all[Random.Range(0, all.Count)].hipRig.position with { x = 0 } : place;
    }

    /// <summary>Some still stand, and it would reach none of them.</summary>
    private bool IsTooFar(Vector3 hole) =>
        Standing is { Count: > 0 } all && all.TrueForAll(fighter => (fighter.hipRig.position - hole).magnitude >= Reach);

    private void Clear()
    {
        _effects.ForEach(static effect => Object.Destroy(effect));
        _effects.Clear();
    }

    private void Send(Stage stage)
    {
        IBattleLink.Live.Send(new SpawnBlackHole(new(_blockHolePosition), (int)stage));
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
        if (Make("Effects_Blackhole_warning", Vector3.zero) is { } warning)
        {
            warning.AddComponent<DestroyAfterTime>().time = WarningTime;
            match.Banner.GiveWay(() => Object.Destroy(warning));
            // In wide levels it has to go along with the view.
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
