/*
 * Checks that preferences and data files survive restarts, concurrent writers, a slow or failing
 * disk and damaged content, and that file names can't lead out of their folder. Each test works in
 * a real temporary folder, which Dispose deletes with everything in it. Some tests go through a
 * headless host and the static Preferences, others use the storage classes directly. A second host
 * or store on the same file plays the part of a restart or of another process.
 */
namespace EngineApi.Tests.StorageTests;

public sealed class StorageTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("storage-").FullName;

    private string file => Path.Combine(_folder, "preferences.json");

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void PreferencesPersistWithTheirTypes()
    {
        using (new HeadlessHost(dataPath: _folder))
        {
            Preferences.SetInt("crowns", -7);
            Preferences.SetFloat("volume", 1);
            Preferences.SetFloat("speed", 0.1f);
            Preferences.SetString("name", "小王 \"K\"\n");
            Preferences.SetInt("old", 1);
            Preferences.DeleteKey("old");
            // JSON has no number for NaN, so this key must be missing after the restart.
            Preferences.SetFloat("broken", float.NaN);
        }
        Assert.Contains("小王", File.ReadAllText(file));
        using (new HeadlessHost(dataPath: _folder))
        {
            Assert.Equal((-7, 1f, 0.1f, "小王 \"K\"\n"),
                (Preferences.GetInt("crowns"), Preferences.GetFloat("volume"), Preferences.GetFloat("speed"), Preferences.GetString("name")));
            // Types are stored too: volume was set as a float, so reading it as an int gives the
            // default 5, although its value is the whole number 1.
            Assert.Equal(5, Preferences.GetInt("volume", 5));
            Assert.False(Preferences.HasKey("old") || Preferences.HasKey("broken"));
        }
        Assert.Equal([file], Directory.GetFiles(_folder));
    }

    [Fact]
    public void TwoProcessesMergePreferences()
    {
        PreferenceStore first = new(file), second = new(file);
        first.Set("old", 1);
        first.Set("mine", 1);
        first.SaveAndWait();
        second.Set("yours", 2);
        second.SaveAndWait();
        // The save that follows has to drop this key from the file and also take over what the
        // second store wrote in the meantime.
        first.Remove("old");
        first.SaveAndWait();
        Assert.Equal((2, 1, null), (first.Find("yours"), new PreferenceStore(file).Find("mine"), new PreferenceStore(file).Find("old")));
    }

    [Fact]
    public void SlowDiskDoesntBlockAndGetsEveryChange()
    {
        using var disk = new SemaphoreSlim(0);
        var writes = 0;
        var store = new PreferenceStore(file, (path, text) =>
        {
            disk.Wait();
            if (++writes == 2)
            {
                throw new IOException("A share in the network doesn't answer.");
            }
            AtomicFile.Write(path, text);
        });
        for (var i = 1; i <= 9; i++)
        {
            store.Set("volume", i);
            store.Set("step" + i, i);
            store.Save();
        }
        // The semaphore has no permits yet, so no write has finished and these values come from
        // memory.
        Assert.Equal((9, 1), (store.Find("volume"), store.Find("step1")));
        disk.Release(9);
        store.SaveAndWait();
        var kept = new PreferenceStore(file);
        // Nine saves lead to just three write attempts: one that succeeds, one that fails and one
        // that brings the failed changes to the disk after all.
        Assert.Equal((9, 1, 9, 3), (kept.Find("volume"), kept.Find("step1"), kept.Find("step9"), writes));
    }

    [Fact]
    public void TemporaryFilesOfKilledProcessesAreDeleted()
    {
        var leftover = Path.Combine(Directory.CreateDirectory(Path.Combine(_folder, "maps")).FullName, "1.json.77-4.new");
        File.WriteAllText(leftover, "x");
        File.WriteAllText(file, "{}");
        // The limit itself is excluded: a file written exactly at that time stays, and with a
        // limit one second later it counts as old.
        AtomicFile.ClearLeftovers(_folder, File.GetLastWriteTimeUtc(leftover));
        Assert.True(File.Exists(leftover));
        AtomicFile.ClearLeftovers(_folder, File.GetLastWriteTimeUtc(leftover).AddSeconds(1));
        Assert.Equal([file], Directory.GetFiles(_folder, "*", SearchOption.AllDirectories));
    }

    [Theory]
    [InlineData("{\"volume\": 0.5, \"na")]
    [InlineData("[1, 2]")]
    [InlineData("{\"a\": 1e99}")]
    [InlineData("{\"a\": \"\\ud83d\"}")]
    [InlineData("")]
    public void CorruptPreferencesAreBackedUp(string text)
    {
        File.WriteAllText(file, text);
        using var host = new HeadlessHost(dataPath: _folder);
        var lines = new List<string>();
        Debug.logMessageReceived += (line, _, _) => lines.Add(line);

        Assert.False(Preferences.HasKey("volume"));
        Preferences.SetInt("volume", 3);
        // Disposing the module writes the pending change, so the file can be checked while the
        // host still exists.
        Engine.current.Get<StorageModule>().Dispose();

        Assert.Contains(file, Assert.Single(lines));
        Assert.Equal(text, File.ReadAllText(file + ".broken"));
        Assert.Contains("3", File.ReadAllText(file));
    }

    [Fact]
    public void InvalidCharacterKeepsOtherPreferences()
    {
        // In Latin-1, ö is the single byte F6, which isn't valid UTF-8.
        File.WriteAllBytes(file, System.Text.Encoding.Latin1.GetBytes("{\"name\": \"Jörg\", \"volume\": 3}"));
        using var host = new HeadlessHost(dataPath: _folder);
        Assert.Equal(3, Preferences.GetInt("volume"));
    }

    /// <summary>
    /// Dots are allowed as long as the resolved path stays inside: a/../map.json ends up in the
    /// folder, and ..map is just a name. A backslash is refused even on systems where it doesn't
    /// separate folders.
    /// </summary>
    [Theory]
    [InlineData("map.json", true)]
    [InlineData("maps/deep/map.json", true)]
    [InlineData("a/../map.json", true)]
    [InlineData("..map", true)]
    [InlineData("", false)]
    [InlineData(".", false)]
    [InlineData("../map.json", false)]
    [InlineData("maps/../../map.json", false)]
    [InlineData("..\\map.json", false)]
    [InlineData("/etc/passwd", false)]
    [InlineData("a\0b", false)]
    public void FileNamesCantLeaveTheirFolder(string name, bool allowed)
    {
        var folder = new DataFolder(Path.Combine(_folder, "maps"));
        Assert.Equal(allowed, folder.Write(name, "x"));
        Assert.Equal(allowed ? "x" : null, folder.ReadText(name));
        Assert.Equal(allowed, folder.Delete(name));
        Assert.Empty(Directory.GetFiles(_folder, "*", SearchOption.AllDirectories));
    }

    /// <summary>
    /// A plain text comparison would accept this path, because "maps2/a" starts with "maps".
    /// </summary>
    [Fact]
    public void FolderWithSamePrefixIsOutside() =>
        Assert.Null(SafePath.Combine(Path.Combine(_folder, "maps"), "../maps2/a"));
}
