/*
 * Travels through the game's scenes and compares what each one looks like with its look right
 * after an engine start. First, each distinct scene is visited from a fresh start, and its
 * description is kept as the expected one. Then a single tour makes all visits in order without
 * restarting, and lines that are missing or added are collected together with the scene visited
 * before. A description consists of text lines about music, time, cameras, fighters and leftover
 * objects, followed by the effects of a few keys.
 */
using Client.Data;
using Client.MapEditor;
using Client.Player;
using Client.Presentation;
using Client.Script;
using Client.Ui;

namespace Client.Tests.App;

/// <summary>A scene must be the same, whichever scenes were visited before.</summary>
public sealed class SceneOrderTests : GameTest
{
    /// <summary>Objects that stay once they were created. The panels among them hide by themselves.</summary>
    private static readonly string[] s_persistentObjects = ["Announcer", "Music", "UIPanelLoading", "UIPanelToast"];

    /// <summary>Panels that appear during the search for a server. They depend on real time, so they may differ.</summary>
    private static readonly string[] s_serverSearchObjects = ["UIPanelWait", "UIPanelDialog"];

    /// <summary>
    /// The target scene's name and the action that leads there. In the tour, an action starts in
    /// the scene of the entry before it, so the order matters: Leave, for example, relies on what
    /// Escape does in that scene.
    /// </summary>
    private readonly (string Scene, Action Go)[] _visits;

    public SceneOrderTests()
    {
        // Always plays the same music.
        DevConfig.BackGroundMusicMode = 1;
        // The first entry for a scene also has to work straight from the start scene, because
        // DistinctBy picks it for the expected description. Later entries for the same scene may
        // depend on the one before them.
        _visits =
        [
            ("GameLogin", Script("Loading.load_scene 'GameLogin'")),
            ("SkinGallery", Script("Events.fire('Game', 'SKIN_GALLERY')")),
            ("GameLogin", Leave),
            ("MapEditorEntry", Script("Events.fire('Misc', 'GAME_LOGIN_MAP_EDITOR_ENTER')")),
            ("MapEditorSelectTheme", Script("Loading.load_scene 'MapEditorSelectTheme'")),
            ("MapEditor", OpenMap),
            ("MapEditorPreview", TestPlayMap),
            ("MapEditor", Leave),
            ("MapEditorEntry", EditorCommands.LeaveWithoutSaving),
            ("MapMyGallery", Script("Loading.load_scene 'MapMyGallery'")),
            ("GameLogin", Leave),
            ("GameLobby", Script("Events.fire('Game', 'START_MATCH', 1, 1)")),
            ("GameLogin", Script("Events.fire('Game', 'LEAVE_MATCH')")),
            ("GameOfflineMode", Script("Events.fire('Game', 'START_TIME_TRIAL', 20)")),
            ("GameLogin", Script("Loading.load_scene 'GameLogin'")),
            ("MapPreview", Script("Tutorial.start()")),
            ("SkinGallery", Script("Events.fire('Game', 'SKIN_GALLERY')")),
            ("GameLobby", Script("Events.fire('Game', 'START_MATCH', 1, 1)")),
        ];
    }

    public override void Dispose()
    {
        // The setting is static and would otherwise carry over into the tests that follow.
        DevConfig.BackGroundMusicMode = 0;
        base.Dispose();
    }

    [Fact]
    public void ScenesDontDependOnVisitOrder()
    {
        var expected = new Dictionary<string, string[]>();
        // The 18 visits lead to 10 different scenes, so the engine restarts 10 times here and once
        // more before the tour.
        foreach (var (scene, go) in _visits.DistinctBy(static visit => visit.Scene))
        {
            Start();
            expected[scene] = Visit(scene, go);
        }
        Start();
        var before = "";
        var differences = new List<string>();
        foreach (var (scene, go) in _visits)
        {
            var found = Visit(scene, go);
            // Except compares whole lines as sets. If two objects of a kind are found instead of
            // one, this shows up twice: as a missing "1 Name" and as an additional "2 Name".
            differences.AddRange(expected[scene].Except(found).Select(missing => $"{before} -> {scene}: no {missing}"));
            differences.AddRange(found.Except(expected[scene]).Select(more => $"{before} -> {scene}: {more}"));
            before = scene;
        }
        Assert.Empty(differences);
        // If music were missing in both runs, the comparison would not notice it.
        Assert.DoesNotContain(expected, static scene => scene.Value.Contains("music: none"));
        Assert.Empty(Errors);
    }

    private static Action Script(string code) => () => LuaMgr.ins!.Eval(code);

    private void Start()
    {
        RestartEngine();
        Game.Load("HotUpdate");
        Game.Run(0.5f);
    }

    private string[] Visit(string scene, Action go)
    {
        var before = SceneManager.activeScene;
        // Leaves the scene during the slow motion of a death.
        PlayerRootScript.self?.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        Game.RunFrames(2);
        go();
        // The name alone isn't enough: it would be met at once if the current scene already had
        // it.
        RunUntil(() => SceneManager.activeScene != before && SceneManager.activeScene.name == scene);
        Game.Run(3);
        // The description must be complete before the keys are tried, as they move the fighter and
        // open panels. The spreads are evaluated from left to right.
        return [.. DescribeScene(), .. TryKeys()];
    }

    private static IEnumerable<string> DescribeScene()
    {
        var music = Camera.main!.GetComponent<AudioSource>();
        // Compares the product of both volumes, which is what can be heard. A camera without an
        // audio source counts as having no music.
        yield return $"music: {(music is { isPlaying: true } ? $"{music.clip!.name} at {music.volume * AudioGroups.Music.volume}" : "none")}";
        var listeners = Object.FindObjectsOfType<AudioListener>().Count(static listener => listener.isActiveAndEnabled);
        yield return $"effects at {AudioGroups.Effects.volume}, {listeners} listeners";
        yield return $"time {Time.timeScale}, {Time.fixedDeltaTime}, gravity {Physics.gravity}, multi-touch {Input.multiTouchEnabled}";
        foreach (var camera in Object.FindObjectsOfType<Camera>(true))
        {
            yield return $"{camera.name} {camera.isActiveAndEnabled} {camera.depth} {camera.cullingMask} {camera.backgroundColor}";
        }
        foreach (var fighter in Object.FindObjectsOfType<PlayerRootScript>())
        {
            // The colors of bots are random.
            var isSelf = fighter == PlayerRootScript.self;
            yield return $"fighter {(isSelf ? fighter.info.myColor.ToString() : "any")} {fighter.info.layer} self {isSelf}";
        }
        // Root objects outside the active scene are those that survive scene changes. Open panels
        // are added by name, so that a panel left over from an earlier scene is noticed.
        var objects = Object.FindObjectsOfType<Transform>(true)
            .Where(static transform => transform.parent == null && transform.gameObject.scene != SceneManager.activeScene)
            .Select(static transform => transform.name).Concat(UIMgr.ins!.activePanelLst.Select(static panel => panel!.name))
            .Where(static name => !s_serverSearchObjects.Contains(name));
        // A persistent object is left out while there is one of it, since whether it exists yet
        // depends on the order of visits. Two of them are reported.
        foreach (var same in objects.GroupBy(static name => name).Where(static same => same.Count() > 1 || !s_persistentObjects.Contains(same.Key)))
        {
            yield return $"{same.Count()} {same.Key}";
        }
    }

    /// <summary>Tries to walk, and presses Escape in the scenes that this key doesn't leave. The panels that it opens there stay open.</summary>
    private IEnumerable<string> TryKeys()
    {
        if (PlayerRootScript.self is not null)
        {
            // There may be an obstacle on one side.
            yield return $"walks: {MovesFighter(KeyCode.A) || MovesFighter(KeyCode.D)}";
        }
        if (SceneManager.activeScene.name is "GameLogin" or "MapEditor" or "GameLobby" or "GameOfflineMode" or "MapPreview")
        {
            Press(KeyCode.Escape, 0.05f);
            Game.Run(0.5f);
            yield return $"back: {string.Join(' ', UIMgr.ins!.activePanelLst.Select(static panel => panel!.name).Except(s_persistentObjects))}";
        }
    }

    private bool MovesFighter(KeyCode key)
    {
        var start = PlayerRootScript.self!.hipRig.position.z;
        Press(key, 0.5f);
        // Half a second of walking must cover more than 0.4 along z, so that slight swaying
        // doesn't count as a step.
        return Math.Abs(PlayerRootScript.self!.hipRig.position.z - start) > 0.4f;
    }

    private static void OpenMap()
    {
        // The guide is only shown once.
        PreferencesExt.SetBool("editor_guide_0", true);
        // The map has to be set before Return, which then leads to the editor with it.
        MapObjectRoot.record_json = ContentFiles.ReadText("levels/islands.json")!;
        // Goes back to the editor, not out of it.
        EditorCommands.Return();
    }

    private void TestPlayMap()
    {
        // In the tour, the editor is already open with a map. For the expected description, this
        // visit begins in the start scene, so the map is opened here first.
        if (MapObjectRoot.ins is null)
        {
            OpenMap();
            Game.RunFrames(5);
        }
        TestPlay.Start();
    }

    private void Leave() => Press(KeyCode.Escape, 0.05f);

    private void Press(KeyCode key, float seconds)
    {
        Game.input.Press(key);
        Game.Run(seconds);
        Game.input.Release(key);
        // Gives the game frames in which it sees the released key, so that the next press counts
        // as a new one.
        Game.RunFrames(2);
    }
}
