/*
 * Checks the levels of the scene table and the gallery maps, and also small maps written inline.
 * The theories get their names from LevelNames and hand them to Open, which loads the level, steps
 * the game and returns the info of the latest level. They then probe the built scene with physics
 * queries, renderer bounds and the list of pieces in the map. Most other tests fill an empty level
 * themselves, so that a single rule of loading, freezing or parallax shows in a known scene.
 */
using Client.Data;
using Client.MapObjects;
using Client.Maps;

namespace Client.Tests.Maps;

public sealed class LevelTests : GameTest
{
    private const string Gallery = "gallery/";

    /// <summary>Below this height nothing is visible, even when the view shakes.</summary>
    private const float MinVisibleHeight = -12;

    /// <summary>The distance from the middle of a garland, a string of flags, to its end.</summary>
    private const float HalfGarlandLength = 18.2f;

    /// <summary>Half a pixel: through wider gaps the sky would be visible.</summary>
    private const float MaxGap = 0.01f;

    /// <summary>
    /// xUnit creates a new instance for each test case, so this runs before each level is opened.
    /// </summary>
    public LevelTests()
    {
        ResourcesMgr.EnsureLoaders();
    }

    /// <summary>
    /// xUnit reads this static member without an instance of the class, so LevelNames can't rely on
    /// the constructor and reads the files from disk itself.
    /// </summary>
    public static TheoryData<string> LevelsAndGalleryMaps => [.. LevelNames()];

    [Theory]
    [MemberData(nameof(LevelsAndGalleryMaps))]
    public void LevelsHaveWeaponsStableObjectsAndFreeSpawnPoints(string level)
    {
        var info = Open(level);
        info.GetComponent<MapSceneRoot>()!.AutoLoadSyncable(null);
        Assert.NotNull(info.CurrentSerializeMap);
        Assert.Equal(StartPositions.SeatCount, info.playerInitedPos.Length);
        // Under each point, a ray of length 12 must hit something that isn't tagged Death, and a
        // sphere of radius 0.3 around the point must touch no collider.
        Assert.All(info.playerInitedPos, position =>
        {
            Assert.True(Physics.Raycast(position.position, Vector3.down, out var ground, 12), $"{position.position} has no ground");
            Assert.NotEqual("Death", ground.collider.tag);
            Assert.False(Physics.CheckSphere(position.position, 0.3f), $"{position.position} is in a wall");
        });
        // Races need no weapons.
        Assert.True(info.mode == MapGameMode.Parkour || info.GetRandomWeaponIndex() is { Count: > 0 });
        // No object hangs in mid-air and falls when the level begins, or flies off.
        var bodies = Object.FindObjectsOfType<Rigidbody>().Where(static body => body.name.StartsWith('1'));
        // Pieces are named after their prefab number, such as 11001, so the leading 1 selects
        // them. ToDictionary runs the query at once and thus keeps the heights from before the
        // simulation.
        var heights = bodies.ToDictionary(static body => body, static body => body.position.y);
        Game.Run(0.4f);
        Assert.All(heights, static entry => Assert.Equal(entry.Value, entry.Key.position.y, 0.05f));
        // Together with the 0.4 above this makes 3 seconds. By now things may move, so each
        // rigidbody, not just the pieces, only has to stay between -12 and 12.
        Game.Run(2.6f);
        Assert.All(Object.FindObjectsOfType<Rigidbody>(), body => Assert.InRange(body.position.y, -12, 12));
        Assert.Equal(0, Debug.errorCount);
    }

    [Theory]
    [MemberData(nameof(LevelsAndGalleryMaps))]
    public void NoLevelPieceFloats(string level)
    {
        var info = Open(level);
        // World positions of the parts directly below each 11023. A pillar or lantern next to one
        // of them counts as attached, although flags needn't have colliders that IsSolid would
        // find.
        var flags = info.GetComponentsInChildren<Transform>().Where(static part => part.parent?.name == "11023").Select(static flag => flag.position).ToList();
        var pieces = info.CurrentSerializeMap!.objects;
        var cannons = pieces.Where(static piece => piece.prefab == "11048").Select(static piece => (Vector3)piece.transform.position).ToList();
        Assert.All(pieces, piece =>
        {
            // The position is taken as the middle of the piece, so adding half the vertical scale
            // gives its top and subtracting it gives its foot.
            var (position, half) = ((Vector3)piece.transform.position, piece.transform.scale.y / 2);
            // Prefab names have to be numbers here, or Parse throws; numbers without a rule pass.
            // IsSolid looks for colliders within 0.2, or the given reach, above and below a
            // height. A pillar at y 0 with scale 8 must touch something at 4 and at -4; at y -10
            // its foot is at -14, out of view, and isn't checked. A garland of scale 1 in a race
            // needs exactly two pillars, each 18.2 from its middle, give or take 0.1.
            var isSupported = int.Parse(piece.prefab) switch
            {
                // Walls, trees and such; traps and gates.
                11003 or (>= 11014 and <= 11017) or 11021 or 11022 or 11044 or 11045 or 11050 or 11051 or 11060 => IsSolid(position, 0),
                // Pillars, which aren't solid themselves. The top carries ground, a cannon or a string of flags; the foot stands on something if it is visible.
                11012 or 10409 or 10412 =>
                    (IsSolid(position, half, MaxGap) || cannons.Exists(cannon => Vector3.Distance(cannon, position + Vector3.up * half) < 1)
                        || flags.Exists(flag => Math.Abs(flag.z - position.z) < 1 && Math.Abs(flag.y - position.y - half) < 0.4f))
                    && (position.y - half < MinVisibleHeight || IsSolid(position, -half)),
                // Strings of flags hang between two pillars. In arenas both ends are outside the view, but in races the players come past them.
                11023 => info.CurrentSerializeMap.MapInfoMode != (int)MapGameMode.Parkour || pieces.Count(pillar => pillar.prefab is "11012" or "10409" or "10412"
                    && Math.Abs(Math.Abs(pillar.transform.position.z - position.z) - piece.transform.scale.z * HalfGarlandLength) < 0.1f) == 2,
                // The undersides of islands.
                >= 10104 and <= 10112 => IsSolid(position, half, MaxGap),
                // Lanterns.
                11013 => IsSolid(position, 0) || flags.Exists(flag => Math.Abs(flag.z - position.z) < 0.8f && Math.Abs(flag.y - position.y) < 0.4f),
                // Both ends of hanging bridges lie on the ground.
                11008 => IsSolid(position with { z = position.z + 5.85f }, 0) && IsSolid(position with { z = position.z - 5.85f }, 0),
                // Seesaws stand on a pillar.
                11007 => pieces.Exists(pillar => pillar.prefab == "11012" && pillar.transform.position.z == position.z
                    && Math.Abs(pillar.transform.position.y + pillar.transform.scale.y / 2 - position.y) < 0.5f),
                _ => true,
            };
            // The message names the piece and its place, since one theory case covers a whole
            // level.
            Assert.True(isSupported, $"{piece.prefab} at {position} floats");
        });

        // At x = 0, where the fighters and the ground are: scenery is behind them.
        static bool IsSolid(Vector3 position, float up, float reach = 0.2f) =>
            Physics.CheckBox(new Vector3(0, position.y + up, position.z), new Vector3(0.5f, reach, 0.1f));
    }

    [Theory]
    [MemberData(nameof(LevelsAndGalleryMaps))]
    public void LevelsLeaveRoomForScoresAndTimer(string level)
    {
        var info = Open(level);
        var map = info.CurrentSerializeMap!;
        // In wide levels the camera moves, so that what is in the corners of the screen covers nothing for long.
        var isWide = map.MapInfoMode != (int)MapGameMode.Normal;
        // Each hit becomes a text with the part, its parent and its centre, so that a failure
        // tells what to move. The query is lazy and runs only in the assertion.
        var covered = info.GetComponentsInChildren<Renderer>()
            // Neither distant scenery nor the boss, a machine that flies anywhere.
            .Where(part => Math.Abs(part.bounds.center.x) < 20 && part.GetComponentInParent<MapObjectBoss3>() == null && IsCovered(part.bounds))
            .Select(static part => $"{part.name} of {part.transform.parent?.name} at {part.bounds.center}");
        Assert.Empty(covered);

        // Nothing may rise above 7.3 in any mode. In normal levels the corners are kept free from
        // 5.7 upwards too: a part that reaches y 6 and z 5 fails there but passes in a race, while
        // at z 0 it passes in both.
        bool IsCovered(Bounds part) => part.max.y > 7.3f || !isWide && part.max.y > 5.7f && (part.max.z > 4.4f || part.min.z < -12.7f);
    }

    [Fact]
    public void FightersTakeTurnsAtSpawnPoints()
    {
        // Rows are the turns 5 to 8, columns the fighters 0 to 3. Starting at 5 shows that the
        // rotation also holds after the first round of turns.
        int[][] startPoints = [.. Enumerable.Range(5, 4)
            .Select(static turn => Enumerable.Range(0, 4).Select(fighter => StartPositions.GetStartPointNumber(fighter, 4, turn)).ToArray())];
        // Within a turn no two fighters share a point.
        Assert.All(startPoints, static ofLevel => Assert.Equal([1, 2, 3, 4], ofLevel.Order()));
        // Over four turns in a row each fighter gets each point once, so nobody keeps a better
        // place.
        Assert.All(Enumerable.Range(0, 4), fighter => Assert.Equal([1, 2, 3, 4], startPoints.Select(ofLevel => ofLevel[fighter]).Order()));
    }

    [Fact]
    public void SpawnPointsOfPlayerMapsHaveGroundBelow()
    {
        var level = LevelScenes.AddEmptyLevel();
        // The points at z -9 and 9 lie far out from the single piece of ground around z 0. The
        // level must still offer a place for each seat, so these two have to end up within -4 and
        // 4.
        level.LoadFromJson("""
            {"objects":[{"prefab":"10004","layerIndex":21,"transform":{"position":{"x":0,"y":0,"z":0},"scale":{"x":1,"y":1,"z":9}}}],
            "spawn":{"points":[{"x":0,"y":4.5,"z":-9},{"x":0,"y":4.5,"z":-3},{"x":0,"y":4.5,"z":3},{"x":0,"y":4.5,"z":9}]}}
            """);
        level.GetComponent<MapSceneRoot>()!.AutoLoadSyncable(null);
        var positions = level.GetComponent<SceneLevelInfo>()!.playerInitedPos;
        Assert.Equal(StartPositions.SeatCount, positions.Length);
        Assert.All(positions, static position => Assert.InRange(position.position.z, -4, 4));
    }

    [Fact]
    public void ParallaxLayersOfTwoLevelsAreIndependent()
    {
        var camera = new GameObject("Main Camera", [typeof(Camera)]) { tag = "MainCamera" };
        var levels = new[] { LevelScenes.AddEmptyLevel(), LevelScenes.AddEmptyLevel() };
        // Both levels use the same layer number, so state shared between them by number would show
        // up as a wrong position. After the camera moves by 10, the layer must stand at z 3 in
        // each.
        Assert.All(levels, static level => level.LoadFromJson("""{"theme":4,"layers":[{"layerIndex":3,"moveFactorX":0}],"objects":[{"prefab":"11015","layerIndex":3}]}"""));
        Game.RunFrames(2);
        // The camera moves between frames, so that the layers have already run with its old
        // position and the shift comes from this step alone.
        camera.transform.position += new Vector3(0, 0, 10);
        Game.RunFrames(2);
        Assert.All(levels, static level => Assert.Equal(3, level.transform.Find("Map/layer3")!.position.z, 0.01f));
    }

    [Fact]
    public void InvalidPieceIsSkippedAndInvalidMapIsEmpty()
    {
        var level = LevelScenes.AddEmptyLevel();
        // Two of the six pieces remain. The first goes below layer21; the last names layer 61,
        // which the map doesn't declare, and is put directly below Map. The unknown number, the
        // name that isn't a number, the height of 1e30 and the zero scale each cost only their own
        // piece.
        level.LoadFromJson("""
            {"theme":4, "layers":[{"layerIndex":21}], "objects":[
              {"prefab":"11001", "layerIndex":21},
              {"prefab":"9", "layerIndex":21},
              {"prefab":"box"},
              {"prefab":"11001", "transform":{"position":{"y":1e30}}},
              {"prefab":"11001", "transform":{"scale":{"x":0}}},
              {"prefab":"11001", "layerIndex":61, "transform":{"position":{"y":5}}}]}
            """);
        var map = level.transform.Find("Map")!;
        Assert.Equal(["layer21", "11001"], map.Cast<Transform>().Select(child => child.name));
        Assert.Equal("11001", Assert.Single(map.GetChild(0).Cast<Transform>()).name);

        var broken = LevelScenes.AddEmptyLevel();
        // Neither a list of the wrong type nor a map without objects may throw at the caller. Both
        // leave the level without a map, which is how callers can tell.
        broken.LoadFromJson("""{"objects":5}""");
        Assert.Null(broken.CurrentSerializeMap);
        broken.LoadFromJson("{}");
        Assert.Null(broken.CurrentSerializeMap);
    }

    [Fact]
    public void MergedGroundIsDrawnAsCellsAndCollidesAsBoxes()
    {
        var level = LevelScenes.AddEmptyLevel();
        level.LoadFromJson("""
            {"theme":4, "terrain":[{"prefab":"14004", "decorateIndex":6}], "colliders":[{"prefab":"14004", "transform":{"scale":{"x":1,"y":1,"z":3}}}]}
            """);
        // Terrain is built before colliders, and without layers both hang directly below Map, so
        // the child index tells them apart.
        var (cell, box) = (level.transform.Find("Map")!.GetChild(0), level.transform.Find("Map")!.GetChild(1));
        Assert.DoesNotContain(cell.GetComponentsInChildren<Collider>(), collider => collider.enabled);
        Assert.Contains(cell.GetComponentsInChildren<MeshRenderer>(), renderer => renderer.enabled);
        Assert.DoesNotContain(box.GetComponentsInChildren<MeshRenderer>(), renderer => renderer.enabled);
        // The point z 1.4 is inside the box of three cells, which reaches from -1.5 to 1.5, but
        // outside the single drawn cell, which ends at 0.5. So the hit proves that the scale was
        // applied.
        Assert.True(Physics.CheckBox(new Vector3(0, 0, 1.4f), Vector3.one * 0.05f));
    }

    [Fact]
    public void LevelIsFrozenUntilStart()
    {
        SceneMgr.LoadLevel("Islands");
        Game.RunFrames();
        var info = SceneLevelInfo.GetLatestMapInfo()!;
        info.GetComponent<MapSceneRoot>()!.AutoLoadSyncable(null);
        var crate = info.GetComponentsInChildren<Rigidbody>().First(body => body.name == "11001");
        // Lifts the crate off its support. Otherwise it would stay at its height even if physics
        // weren't frozen, and the first assertion would prove nothing.
        crate.transform.position += Vector3.up * 3;
        info.DisableCollider();
        var before = crate.position.y;
        Game.Run(0.5f);
        Assert.Equal(before, crate.position.y, 3);
        info.OpenPhysicsColliderEnable();
        Game.Run(0.5f);
        // With Unity's usual gravity of 9.81 a body falls about 1.2 in half a second, so a drop of
        // more than 1 means free fall from the moment of release.
        Assert.True(crate.position.y < before - 1);
    }

    [Fact]
    public void TriggersAreRestoredWhenLevelStarts()
    {
        var level = LevelScenes.AddEmptyLevel();
        level.LoadFromJson("""{"theme":4, "objects":[{"prefab":"11010"}]}""");
        var info = level.GetComponent<SceneLevelInfo>()!;
        info.Init();
        var trigger = level.transform.Find("Map/11010/Slide")!.GetComponent<Collider>()!;
        // Freezing and releasing must give each collider its own former state. The slide has to be
        // a trigger again and its parent solid, so setting all colliders to the same value would
        // fail one of the two assertions.
        info.DisableCollider();
        info.OpenPhysicsColliderEnable();
        Assert.True(trigger.isTrigger);
        Assert.False(trigger.transform.parent!.GetComponent<Collider>()!.isTrigger);
    }

    /// <summary>
    /// The prefix decides the way in: gallery names are paths of map texts, loaded into an empty
    /// level, while other names are scenes. The frames before the lookup let the new level start
    /// up, and the result is the latest level, so a test that opens several gets the last.
    /// </summary>
    private SceneLevelInfo Open(string level)
    {
        if (level.StartsWith(Gallery, StringComparison.Ordinal))
        {
            LevelScenes.AddEmptyLevel().LoadFromJson(ContentFiles.ReadText(level)!);
        }
        else
        {
            SceneMgr.LoadLevel(level);
        }
        Game.RunFrames();
        return SceneLevelInfo.GetLatestMapInfo()!;
    }

    /// <summary>
    /// Table levels come first, in table order. The gallery is sorted because Directory.GetFiles
    /// promises no order, and its names keep the folder prefix that Open looks for.
    /// </summary>
    private static IEnumerable<string> LevelNames()
    {
        var table = new ConfigScene();
        TextRecord.Parse("ConfigScene", File.ReadAllText(Path.Combine(ContentFiles.FindBasePath(), "Config/ConfigScene.asset")), table);
        var gallery = Directory.GetFiles(Path.Combine(ContentFiles.FindBasePath(), Gallery)).Select(file => Gallery + Path.GetFileName(file));
        return table.Levels.Select(scene => scene.name).Concat(gallery.Order());
    }
}
