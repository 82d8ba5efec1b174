/*
 * Loads the same level in two hosts with different random seeds and compares the ids, kinds and
 * positions of its synced objects and wall pieces. Clients refer to these objects by id, so the
 * numbering must not depend on chance.
 */
using Client.App;
using Client.Data;
using Client.MapObjects;
using Client.Multiplayer;

namespace Client.Tests.MapObjects;

public sealed class LevelObjectIdTests
{
    [Theory]
    [InlineData("Lanterns")]
    [InlineData("Rink")]
    [InlineData("Ship")]
    public void ObjectsOfReloadedLevelsKeepTheirIds(string level)
    {
        var first = LoadIds(level, 1);
        Assert.True(first.Count > 5);
        // The ids have to be unique and without gaps, starting at 6. They are sorted because the
        // list follows the hierarchy and puts wall pieces last.
        Assert.Equal(Enumerable.Range(6, first.Count), first.Select(static part => part.Id).Order());
        Assert.Equal(first, LoadIds(level, 2));
    }

    private static List<(int Id, string Kind, Vector3 Position)> LoadIds(string level, int seed)
    {
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
        Startup.ConnectParts();
        using var host = new HeadlessHost(seed);
        ResourcesMgr.EnsureLoaders();
        var registry = new GameObject("match").AddComponent<MultiPlayerMgr>();
        SceneManager.LoadScene(level, LoadSceneMode.Additive);
        host.RunFrames();
        var root = SceneLevelInfo.GetLatestMapInfo()!.GetComponent<MapSceneRoot>()!;
        // This has to come before the ids are read.
        root.AutoLoadSyncable(null);
        var ids = root.GetComponentsInChildren<SyncableObjectBase>(true).Select(static part => (part.id, part.GetType().Name, part.transform.position))
            .ToList();
        ids.AddRange(
            root.GetComponentsInChildren<PhysicalBrokenClip>(true).Select(static wallPiece => (wallPiece.SpawnId, "piece", wallPiece.transform.position)));
        // Objects are registered in different tables by kind, so one match is enough.
        Assert.All(ids, part => Assert.True(
            registry.GetSyncObject(part.Item1) != null || registry.GetSyncMapObject(part.Item1) != null || registry.GetDestroyPiece(part.Item1) != null));
        return ids;
    }
}
