/*
 * Tests the file stores and the key-value caches with real files. Add and Names go past the stores
 * to the disk, so a test sees which files exist and not just what a store reports. The current
 * account is static: tests that need a player set it, and Dispose clears it again.
 */
using Client.Data;
using Client.Maps;

namespace Client.Tests.Data;

public sealed class LocalStorageTests : IDisposable
{
    private readonly HeadlessHost _host = new();

    public void Dispose()
    {
        _host.Dispose();
        (StaticData.luuid, StaticData.uuid) = (0, null);
    }

    [Fact]
    public void FullCacheDropsOlderHalf()
    {
        var store = LocalStorageCustom.Create("pictures");
        for (var i = 0; i < 5; i++)
        {
            // The higher the number, the older the file: 0.png is the newest and 4.png the oldest.
            File.SetLastWriteTimeUtc(Add(store, $"{i}.png"), new DateTime(2024, 1, 10 - i));
        }
        store.SetMaxFileCount(5);
        store.Check();
        // Reaching the limit exactly deletes nothing.
        Assert.Equal(5, Names(store).Length);
        store.SetMaxFileCount(4);
        store.Check();
        // Five files exceed the limit of four by one, yet three are deleted, so only the two
        // newest are left.
        Assert.Equal(["0.png", "1.png"], Names(store));
    }

    [Fact]
    public void CleanUpKeepsPlayersMaps()
    {
        StaticData.SetUUID("77");
        Add(LocalStorageMapTmp.ins, "77_1.json");
        Add(LocalStorageMap.ins, "5.json");
        LocalStorageMapTmp.ins.SetMaxFileSize(2048);
        LocalStorageMapTmp.ins.Check();
        LocalStorageMapTmp.ins.DeleteAll();
        // Three ways of cleaning up run one after the other. The player's map has to outlast all
        // of them, while the file in the other store must be gone.
        Assert.True(LocalStorageMgr.DeleteCacheRootDirectory());
        Assert.Equal(["77_1.json"], Names(LocalStorageMapTmp.ins));
        Assert.Empty(Names(LocalStorageMap.ins));
    }

    [Fact]
    public void ListsMapsByPlayerAndKind()
    {
        foreach (var name in new[] { "77_1001.json", "77_1002_1.json", "77_auto_save_tmp.json", "771_1003.json", "notes.txt" })
        {
            Add(LocalStorageMapTmp.ins, name);
        }
        StaticData.SetUUID("77");
        // Counts the three names that begin with "77_", including the automatic save.
        // 771_1003.json shares the digits but belongs to player 771.
        Assert.Equal(3, LocalStorageMapTmp.ins.GetExistFileCount());
        Assert.Equal(1, LocalStorageMapTmp.ins.GetExistUGCFileCount());
        // The automatic save is counted above but not listed here, and the map with a suffix only
        // appears in the UGC list.
        Assert.Equal(["1001"], LocalStorageMapTmp.ins.GetExistAllFileWithoutExt());
        Assert.Equal(["1002"], LocalStorageMapTmp.ins.GetExistAllUGCFileWithoutExt());
    }

    [Fact]
    public void SwitchAccountDeletesAllButPermanentFolders()
    {
        Assert.False(LocalCacheMgr.SwitchAccount("77"));
        LocalCacheMgr.SetString("CacheMovementUI", "Pos", "[]");
        LocalCacheMgr.SetString("news", "today", "x");
        Assert.True(LocalCacheMgr.SetString("", "today", "x"));
        PlayerLocalKV.SetInt("slots", 0, 7);
        // Everything written since the first call is there to be deleted now, except for the two
        // places checked in the next line.
        Assert.True(LocalCacheMgr.SwitchAccount("77"));
        Assert.Equal(("[]", 7), (LocalCacheMgr.GetString("CacheMovementUI", "Pos"), PlayerLocalKV.GetInt("slots", 0)));
        Assert.Equal("", LocalCacheMgr.GetString("news", "today") + LocalCacheMgr.GetString("", "today"));
    }

    [Fact]
    public void FileNamesCannotLeaveStore()
    {
        // The file has to exist, or the null below could just mean that nothing was found. Its
        // unchanged text at the end shows that nothing was written to it.
        var secret = Path.Combine(Application.persistentDataPath, "secret.txt");
        File.WriteAllText(secret, "x");
        Assert.Null(LocalStorageMap.ins.LoadTextFromDisk("../../secret.txt"));
        Assert.False(Serializable.SaveToFile("../../secret.txt", "y"));
        Assert.Throws<ArgumentException>(() => LocalStorageCustom.Create("../x"));
        Assert.Equal("x", File.ReadAllText(secret));
    }

    private static string Add(LocalStorageBase store, string name)
    {
        var path = Path.Combine(store.GetRootDirectory(), name);
        File.WriteAllText(path, "{}");
        return path;
    }

    /// <summary>
    /// Sorted, since the file system returns names in no guaranteed order.
    /// </summary>
    private static string[] Names(LocalStorageBase store) => [.. Directory.GetFiles(store.GetRootDirectory()).Select(Path.GetFileName).Order()!];
}
