using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Maps;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Wire.Battle;

namespace Client.Match;

/// <summary>
/// After a warning and a swirl, a black hole pulls in all fighters: in levels that take too long or, in some modes, in the last seconds of the match. The
/// host decides when and where.
/// </summary>
internal sealed class BlackHoles(GameMgr match) : ISnapshotPart
{
    private const float WarningLeadTime = 7;
    private const float SwirlLeadTime = 4;
    private const float WarningDuration = 3;

    /// <summary>The hole appears this long before the last <see cref="IModeRules.FinalHoleDuration"/> seconds begin, so that it is active by then.</summary>
    private const float FinalHoleLeadTime = 2;

    /// <summary>The distance within which the hole pulls in all fighters in a few seconds.</summary>
    private const float AttractionRadius = 60;

    /// <summary>The swirl is drawn in front of everything else.</summary>
    private const float SwirlDepth = -100;

    /// <summary>The height relative to the camera: the warning is below the text that players see after their death in a wide level.</summary>
    private const float WarningOffset = -2.5f;

    /// <summary>The maximum number of warnings, swirls and holes at a time.</summary>
    private const int MaxEffects = 12;

    private readonly List<GameObject> _effects = [];
    /// <summary>Seconds until the hole appears, or until the final hole is active.</summary>
    private float _timeLeft;
    private Stage _nextStage;
    private Vector3 _holePosition;

    /// <summary>The numbers are also sent over the network.</summary>
    private enum Stage
    {
        Hole,
        Warning,
        Swirl,

        /// <summary>A hole is open, and no other one follows: one is enough at the end of a match.</summary>
        NoOtherHole,

        /// <summary>A hole is open, and another one will follow.</summary>
        AnotherHole,
    }

    private static float Period => DevConfig.GameMgrBlackHoleGenerateAfterSeconds;

    private List<PlayerRootScript> LivingFighters => match.Players.Alive.FindAll(static fighter => fighter != null);

    public static void Register(MessageRouter<MultiPlayerMgr> router) =>
        router.On<SpawnBlackHole>(
            static (manager, hole) => manager.LateJoin.RunWhenLoaded(ago => GameMgr.ins?.BlackHoles.ApplyStage((Stage)hole.Stage, hole.Position.Value, ago)));

    public void OnLevelStarted()
    {
        Clear();
        (_timeLeft, _nextStage) = (match.Rules.FinalHoleDuration is null ? Period : float.PositiveInfinity, Stage.Warning);
    }

    /// <summary>Called when the match is over: shrinks the holes away. Behind the winners they would be invisible, but their sound would get louder.</summary>
    public void Close() => _effects.ForEach(static effect => effect.Alive()?.FetchComponent<ShrinkWithTime>());

    /// <summary>Makes the hole appear within the given seconds.</summary>
    public void SpawnWithinSeconds(float seconds) => _timeLeft = Math.Min(_timeLeft, seconds);

    void ISnapshotPart.WriteTo(MMStream to)
    {
        to.WriteByte((byte)_nextStage);
        to.WriteFloat(_timeLeft);
        to.WriteFloat(_holePosition.y);
        to.WriteFloat(_holePosition.z);
    }

    void ISnapshotPart.ReadFrom(MMStream from)
    {
        var (next, remaining, position) = ((Stage)from.ReadByte(), from.ReadFloat(), new Vector3(0, from.ReadFloat(), from.ReadFloat()));
        if (Enum.IsDefined(next) && !float.IsNaN(remaining) && position.IsVaild())
        {
            MultiPlayerMgr.ins!.LateJoin.RunWhenLoaded(ago =>
            {
                (_nextStage, _timeLeft, _holePosition) = (next, remaining - ago, position);
                Clear();
                if (next is Stage.NoOtherHole or Stage.AnotherHole)
                {
                    Show(Stage.Hole, position);
                }
            });
        }
    }

    /// <summary>All clients count the time, since each may become the host.</summary>
    public void Run()
    {
        if (!DevConfig.GameMgrBlackHoleGenerateEnabled || !match.GameHasStartForMap || MatchSetup.CurrentMode.IsTutorial
            || match.topSceneLevelInfo is { mode: MapGameMode.Parkour } || !match.Rules.HasBlackHole)
        {
            return;
        }
        _timeLeft -= SharedTime.DeltaTime;
        if (match.Rules.FinalHoleDuration is { } finalSeconds && match.Clock.Duration > 0)
        {
            SpawnWithinSeconds(match.Clock.Remaining - finalSeconds);
        }
        if (!IBattleConnection.Live.IsHost || _timeLeft >= GetLeadTime(_nextStage))
        {
            return;
        }
        if (_nextStage == Stage.Warning || _nextStage == Stage.AnotherHole && IsTooFar(_holePosition))
        {
            _holePosition = ChoosePosition();
        }
        Send(_nextStage == Stage.AnotherHole ? Stage.Hole : _nextStage);
    }

    /// <summary>How many seconds are left when a stage starts.</summary>
    private float GetLeadTime(Stage stage) => stage switch
    {
        Stage.Warning => WarningLeadTime,
        Stage.Swirl => SwirlLeadTime,
        Stage.NoOtherHole => float.NegativeInfinity,
        _ => match.Rules.FinalHoleDuration is null ? 0 : FinalHoleLeadTime,
    };

    /// <summary>Chooses a position near the middle, or near a living fighter if the fight in a wide level is far away from there.</summary>
    private Vector3 ChoosePosition()
    {
        var range = DevConfig.GameMgrBlackHoleGenerateRange;
        var position = new Vector3(0, Random.Range(-range, range), Random.Range(-range, range));
        var living = LivingFighters;
        return IsTooFar(position) ? position + living[Random.Range(0, living.Count)].hipRig.position with { x = 0 } : position;
    }

    /// <summary>Whether there are living fighters, but all of them are out of the hole's reach.</summary>
    private bool IsTooFar(Vector3 hole) =>
        LivingFighters is { Count: > 0 } living && living.TrueForAll(fighter => (fighter.hipRig.position - hole).magnitude >= AttractionRadius);

    private void Clear()
    {
        _effects.ForEach(static effect => Object.Destroy(effect));
        _effects.Clear();
    }

    private void Send(Stage stage)
    {
        IBattleConnection.Live.Send(new SpawnBlackHole(new(_holePosition), (int)stage));
        ApplyStage(stage, _holePosition);
    }

    private void ApplyStage(Stage stage, Vector3 position, float ago = 0)
    {
        _holePosition = position;
        _nextStage = stage switch
        {
            Stage.Warning => Stage.Swirl,
            Stage.Swirl => Stage.Hole,
            _ => match.Rules.FinalHoleDuration is null ? Stage.AnotherHole : Stage.NoOtherHole,
        };
        _timeLeft = stage == Stage.Hole ? Period - ago : _timeLeft;
        if (stage != Stage.Warning || ago < WarningDuration)
        {
            Show(stage, position);
        }
    }

    private void Show(Stage stage, Vector3 position)
    {
        switch (stage)
        {
            case Stage.Hole:
                CreateEffect("Effects_BlackHole", position);
                break;
            case Stage.Warning:
                ShowWarning();
                break;
            case Stage.Swirl:
                CreateEffect("Effects_BlackHole_loop", position with { x = SwirlDepth });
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
        if (CreateEffect("Effects_Blackhole_warning", Vector3.zero) is { } warning)
        {
            warning.AddComponent<DestroyAfterTime>().time = WarningDuration;
            match.Banner.RemoveWhenBannerAppears(() => Object.Destroy(warning));
            // In wide levels the warning has to follow the camera.
            if (match.topSceneLevelInfo is { CurrentSerializeMap.map_expansion: not null } && Camera.main is { } camera)
            {
                warning.transform.SetParent(camera.transform);
                warning.transform.localPosition = new Vector3(0, WarningOffset, warning.transform.localPosition.z);
            }
        }
        AudioEffectMgr.ins?.PostAudioEvent(AudioEvents.blackHole);
    }

    private GameObject? CreateEffect(string name, Vector3 position)
    {
        _effects.RemoveAll(static effect => effect == null);
        if (_effects.Count >= MaxEffects)
        {
            return null;
        }
        var effect = EffectsLoader.ins?.LoadBattle(name);
        if (effect != null)
        {
            effect.transform.position = position;
            effect.FetchComponent<DestroyWhenSceneChanged>();
            _effects.Add(effect);
        }
        return effect;
    }
}
