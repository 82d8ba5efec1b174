/*
 * Checks what happens when a level is entered through MapSceneRoot.AutoLoadSyncable: syncable
 * parts get their ids, and the edge boxes handed over move to the limits of a race or back to
 * their stored positions. The last test uses the same boxes to check when spawned objects are
 * destroyed near them. Each test has its own set of boxes from the constructor, and Enter builds a
 * fresh level from a map text.
 */
using Client.MapObjects;

namespace Client.Tests.Maps;

public sealed class MapSceneRootTests : GameTest
{
    /// <summary>
    /// Keeps the id it is given in a field, so that a test can read the order in which ids were
    /// dealt.
    /// </summary>
    private sealed class Part : ScriptBehaviour, ISyncableObject
    {
        public SyncableObjectKind kind;
        public int number;

        public SyncableObjectKind Kind => kind;

        public void SetId(int given) => number = given;

        public void SetLevelRunning(bool running) => enabled = running;

        public void Unregister() => number = 0;
    }

    private readonly EdgeBoxGaming _edgeBoxes;

    public MapSceneRootTests() => _edgeBoxes = new()
    {
        edgebox_left = new GameObject(), edgebox_right = new GameObject(), edgebox_up = new GameObject(), edgebox_down = new GameObject(),
    };

    [Fact]
    public void PartIdsFollowKindAndLevelOrder()
    {
        var root = new GameObject("Level").AddComponent<MapSceneRoot>();
        SyncableObjectKind[] kinds = [SyncableObjectKind.MapObject, SyncableObjectKind.WallPiece, SyncableObjectKind.LooseObject, SyncableObjectKind.MapObject];
        var parts = kinds.Select(kind =>
        {
            var part = new GameObject().AddComponent<Part>();
            part.transform.SetParent(root.transform);
            part.kind = kind;
            return part;
        }).ToArray();
        // A part that is switched off when the level loads must be counted as well, or the ids of
        // the parts after it would shift.
        parts[0].gameObject.SetActive(false);

        root.AutoLoadSyncable(null);
        // The second call must deal the same ids again rather than continue after the first ones.
        root.AutoLoadSyncable(null);
        // Loose objects come first and get 6, map objects follow in level order with 7 and 8, and
        // wall pieces end with 9.
        Assert.Equal([7, 9, 6, 8], parts.Select(part => part.number));
        // The base is the last id dealt.
        Assert.Equal(9, MapSceneRoot.CurrentMapDynamicSpawnIdBase);
    }

    /// <summary>Earlier versions of the game in the same room give mines no ids, so all other objects must get theirs first.</summary>
    [Fact]
    public void MinesGetTheLastIds()
    {
        var root = new GameObject("Level").AddComponent<MapSceneRoot>();
        var parts = new[] { "mine", "bomb" }.Select(piece =>
            Template.Load($"Map/Templates/MapObject/common/{piece}.template").Instantiate(root.transform).GetComponent<SyncableMapObject>()!).ToArray();
        root.AutoLoadSyncable(null);
        // The mine stands first in the level, yet the bomb gets the lower id.
        Assert.Equal([7, 6], parts.Select(static part => part.id));
    }

    [Fact]
    public void EdgesAreRestoredAfterRace()
    {
        _edgeBoxes.edgebox_left!.transform.position = new Vector3(1, 2, 40);
        _edgeBoxes.StorePositions();
        // A race sets only one coordinate of each box: z for the left one and y for the lower one.
        // The others stay as they were.
        Enter("""{"theme":2,"MapInfoMode":1,"map_parkour":{"edgebox_left":90,"edgebox_down":-5}}""");
        Assert.Equal(new Vector3(1, 2, 90), _edgeBoxes.edgebox_left.transform.position);
        Assert.Equal(-5, _edgeBoxes.edgebox_down!.transform.position.y);
        // This map has no race, so the box returns to the position that StorePositions recorded.
        Enter("""{"theme":2}""");
        Assert.Equal(new Vector3(1, 2, 40), _edgeBoxes.edgebox_left.transform.position);
    }

    [Fact]
    public void SpawnedObjectsAreDestroyedNearEdges()
    {
        // A scene may have its boxes named the wrong way round.
        _edgeBoxes.edgebox_right!.transform.position = new Vector3(0, 0, 20);
        _edgeBoxes.edgebox_left!.transform.position = new Vector3(0, 0, -20);
        _edgeBoxes.edgebox_up!.transform.position = new Vector3(0, 20, 0);
        _edgeBoxes.edgebox_down!.transform.position = new Vector3(0, -20, 0);
        // Only the position of the object's middle counts, not its size.
        var created = new GameObject("created") { transform = { localScale = Vector3.one * 4 } };
        // With a margin of 1.5 the limit lies about 2 before the box at z 20: the object survives
        // at 17.9 and is gone at 18.1.
        created.AddComponent<AutoDestroyMapObjectSpawn>().Initialize(0.1f, [1.5f, 1.5f, 0, 0], [], _edgeBoxes);
        created.transform.position = new Vector3(0, 0, 17.9f);
        Game.Run(0.3f);
        // Unity's comparison operator treats a destroyed object as null. Assert.NotNull would look
        // at the reference only and miss the destruction.
        Assert.True(created != null);
        created!.transform.position = new Vector3(0, 0, 18.1f);
        Game.Run(0.3f);
        Assert.True(created == null);
    }

    /// <summary>
    /// The map must be loaded before AutoLoadSyncable runs, because the limits for the edge boxes
    /// come from it.
    /// </summary>
    private void Enter(string json)
    {
        var level = new GameObject("Level").AddComponent<RuntimeSerialize>();
        level.gameObject.AddComponent<SceneLevelInfo>();
        level.LoadFromJson(json);
        level.gameObject.AddComponent<MapSceneRoot>().AutoLoadSyncable(_edgeBoxes);
    }
}
