/*
 * Runs a clock for the level and shows the black hole's stages as it nears Period. Run adds the
 * frame's time, so it has to be called once per frame; LevelBegins clears the effects and sets the
 * clock back, and Hurry only ever moves it forward. The stages share one place, chosen at the
 * warning.
 */
using Client.Data;
using Client.Presentation;

namespace Client.Match;

/// <summary>Ends levels that would never end: after a while a black hole takes whoever is left, first with a warning, then with a swirl.</summary>
internal sealed class BlackHoles
{
    private const float WarningBefore = 7;
    private const float SwirlBefore = 4;
    private const float WarningTime = 3;

    /// <summary>The swirl is seen in front of everything.</summary>
    private const float SwirlDepth = -100;

    private readonly List<GameObject> _effects = [];
    private float _blackHoleTime;
    private bool _hasWarned;
    private bool _hasSwirled;
    private Vector3 _blockHolePosition;

    private static float Period => DevConfig.GameMgrBlackHoleGenerateAfterSeconds;

    public void LevelBegins()
    {
        _effects.ForEach(static effect => Object.Destroy(effect));
        _effects.Clear();
        (_blackHoleTime, _hasWarned, _hasSwirled) = (0, false, false);
    }

    /// <summary>It comes within so many seconds.</summary>
    public void Hurry(float seconds) => _blackHoleTime = Math.Max(_blackHoleTime, Period - seconds);

    public void Run(GameMgr match)
    {
        // Only the host counts; while any condition fails, the clock stands still but keeps its
        // value.
        if (!DevConfig.GameMgrBlackHoleGenerateEnabled || !match.GameHasStartForMap || GameMgr.mode == BattleMode.Guide || !IBattleLink.Live.IsHost)
        {
            return;
        }
        _blackHoleTime += Time.deltaTime;
        // Must stay ahead of the swirl, which uses the place chosen here: after Hurry(3) the clock
        // is past both thresholds, so both stages start in the same frame.
        if (!_hasWarned && _blackHoleTime > Period - WarningBefore)
        {
            _hasWarned = true;
            _blockHolePosition = SomewhereInTheLevel();
            Show("Effects_Blackhole_warning", Vector3.zero)?.AddComponent<DestroyAfterTime>().time = WarningTime;
            AudioEffectMgr.ins?.PostAudioEvent(AudioEvents.blackHole);
        }
        if (!_hasSwirled && _blackHoleTime > Period - SwirlBefore)
        {
            _hasSwirled = true;
            Show("Effects_BlackHole_loop", new Vector3(SwirlDepth, _blockHolePosition.y, _blockHolePosition.z));
        }
        if (_blackHoleTime > Period)
        {
            // Without this, another hole would appear every frame.
            _blackHoleTime = 0;
            Show("Effects_BlackHole", _blockHolePosition);
        }
    }

    private static Vector3 SomewhereInTheLevel()
    {
        var range = DevConfig.GameMgrBlackHoleGenerateRange;
        // The level extends along y and z; x is depth, as SwirlDepth shows.
        return new Vector3(0, Random.Range(-range, range), Random.Range(-range, range));
    }

    private GameObject? Show(string name, Vector3 place)
    {
        var effect = EffectsLoader.ins?.LoadBattle(name);
        if (effect != null)
        {
            effect.transform.position = place;
            // Remembered so that LevelBegins can remove it.
            _effects.Add(effect);
        }
        return effect;
    }
}
