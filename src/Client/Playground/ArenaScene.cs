/*
 * Build creates the managers and this component, whose Start collects the names of all scenes with
 * a map and loads the first. When a level has loaded, its start positions go to Enter, which
 * creates the fighters the first time and afterwards only moves them. Update switches levels and
 * sends fighters back to their homes through Put, which also revives them.
 */
using Client.App;
using Client.Data;
using Client.MapObjects;
using Client.Match;
using Client.Player;

namespace Client.Playground;

/// <summary>A real level with the player and some who run about in it. Who falls out or dies comes back at his place.</summary>
internal sealed class ArenaScene : ScriptBehaviour
{
    private const float Deep = -14;

    private readonly List<(PlayerRootScript Fighter, Vector3 Home)> _fighters = [];
    private string[] _levels = [];
    private int _shown;

    [PlaygroundScene("arena", "you and five others in the game's levels; N shows the next one")]
    private static void Build()
    {
        ResourcesMgr.Ensure();
        BattleCamera.Create();
        new GameObject("Match").AddComponent<MultiPlayerMgr>();
        new GameObject("Mouse").AddComponent<MouseDrag>();
        new GameObject("Arena").AddComponent<ArenaScene>();
    }

    protected override void Start()
    {
        _levels = [.. ConfigLoader.ins!.GetConfig<ConfigScene>()!.scenes.Where(scene => scene.map is not null).Select(scene => scene.name)];
        Show(0);
    }

    protected override void Update()
    {
        if (Input.GetKeyDown(KeyCode.N))
        {
            // Must come before Show, which overwrites the index of the level to unload.
            SceneMgr.UnloadLevel(_levels[_shown]);
            Show((_shown + 1) % _levels.Length);
        }
        foreach (var (fighter, home) in _fighters)
        {
            if (fighter.hipRig.position.y < Deep || fighter.health.timeForDeath > 1.5f)
            {
                Put(fighter, home);
            }
        }
    }

    private void Show(int level)
    {
        _shown = level;
        SceneMgr.LoadLevelAdditiveAsync(_levels[level]).completed += _ =>
        {
            var info = SceneLevelInfo.GetLatestMapInfo()!;
            info.GetComponent<MapSceneRoot>()?.AutoLoadSyncable(null);
            info.OpenPhysicsColliderEnable();
            Enter(info.playerInitedPos);
        };
    }

    private void Enter(Transform[] places)
    {
        // Counts from the fighters that exist: the first level adds six, later ones none. A level
        // needs at least six places.
        for (var i = _fighters.Count; i < 6; i++)
        {
            var fighter = Fighters.Add(places[i].position, i);
            if (i == 0)
            {
                Fighters.Play(fighter);
            }
            else
            {
                fighter.info.luuid = StaticData.luuid;
                fighter.gameObject.AddComponent<Fidget>();
            }
            _fighters.Add((fighter, places[i].position));
        }
        for (var i = 0; i < _fighters.Count; i++)
        {
            // The entries are value tuples, so a new home has to be written back into the list.
            _fighters[i] = (_fighters[i].Fighter, places[i].position);
            Put(_fighters[i].Fighter, places[i].position);
        }
    }

    private static void Put(PlayerRootScript fighter, Vector3 place)
    {
        fighter.info.isNotAlive = false;
        // StandSystem lifts nobody at 0 or less and scales the lift below 1, so 2 lets the fighter
        // stand with full lift at once.
        fighter.info.timeForPlayerDropFromSky = 2;
        (fighter.health.hp, fighter.health.timeFromAwake) = (fighter.health.fullHp, 0);
        fighter.mSkatingWidget.Reset();
        // Measured once, before any body moves. The same shift for all keeps the pose: from a hip
        // at height -15 to a place at 2, each body rises by 17.
        var way = place - fighter.hipRig.position;
        foreach (var body in fighter.allRigidbodies)
        {
            body.position += way;
            body.velocity = Vector3.zero;
        }
    }
}
