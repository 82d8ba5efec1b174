/*
 * Tests how configurations, effects and updated files are found, with a temporary content folder
 * in place of the game's own. The constructor points ContentFiles at this folder before it creates
 * the loaders, and each test then writes the few files that it needs. Content roots and cached
 * templates are static, so Dispose resets them for the tests that follow.
 */
using Client.App;
using Client.Data;

namespace Client.Tests.Data;

public sealed class ConfigTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly DirectoryInfo _content = Directory.CreateTempSubdirectory("content-");

    public ConfigTests()
    {
        Startup.ConnectParts();
        ContentFiles.SetRoots(_content.FullName);
        Write("Config/ConfigScene.asset", "");
        ResourcesMgr.EnsureLoaders();
    }

    public void Dispose()
    {
        _host.Dispose();
        _content.Delete(true);
        Template.ClearCache();
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
    }

    [Fact]
    public void MissingConfigFileIsNullAndLoggedOnce()
    {
        Assert.Null(ConfigLoader.ins!.GetConfig<ConfigShield>());
        // A repeated request has to give null again without a second error.
        Assert.Null(ConfigLoader.ins!.GetConfig<ConfigShield>());
        Assert.Equal(1, Debug.errorCount);
    }

    [Fact]
    public void MissingValuesUseDefaults()
    {
        Write("Config/ConfigShield_2.asset", "_ShieldHp: 5");
        // The argument selects ConfigShield_2.asset. That file has no _ShieldTime, so the expected
        // 4 can only be a default.
        var shield = ConfigLoader.ins!.GetConfig<ConfigShield>("2")!;
        Assert.Equal((5, 4f), (shield._ShieldHp, shield._ShieldTime));
    }

    [Fact]
    public void UnknownValuesAreLoggedAndSkipped()
    {
        Write("Config/ConfigAI_7.asset", """
            config:
              attackStateConfig:
                cleverness: 3
                shootInterval: 0.2
                beatInterval: 0.7
              runStateConfig:
                hRayConfig:
                  color: 1 0 0 1
                  MaxLength: 5
            """);
        var config = ConfigLoader.ins!.GetConfig<ConfigAI>("7")!.config!;
        // Both values come last in their blocks, so they are only found if reading goes on after
        // an entry that is skipped.
        Assert.Equal((0.7f, 5f), (config.attackStateConfig.beatInterval, config.runStateConfig.hRayConfig.MaxLength));
        Assert.Equal(1, Debug.errorCount);
    }

    [Fact]
    public void UpdatedFileOverridesPackagedFile()
    {
        Write("Effects/Battle/Boom.template", "object Old");
        Write("Effects/Battle/Puff.template", "object Puff");
        // Earlier roots win: Boom is in both folders and comes from the first, Puff falls back to
        // the second.
        ContentFiles.SetRoots(ResourceLoaderBase.PatchedAssetsPath, _content.FullName);
        var patch = ResourceLoaderBase.PatchedAssetsPath + "/Effects/Battle/";
        Directory.CreateDirectory(patch);
        File.WriteAllText(patch + "Boom.template", "object New");

        Assert.Equal("New(Clone)", EffectsLoader.ins!.LoadBattle("Boom")!.name);
        Assert.Equal("Puff", EffectsLoader.ins!.LoadBattle("Puff", instantiate: false)!.name);
        Assert.Null(EffectsLoader.ins!.LoadBattle("Nothing"));
    }

    [Fact]
    public void ForcedUnloadDestroysAssets()
    {
        Write("Effects/Battle/Boom.template", "object Boom");
        var first = EffectsLoader.ins!.LoadBattle("Boom", instantiate: false);
        Assert.Same(first, EffectsLoader.ins.LoadBattle("Boom", instantiate: false));
        EffectsLoader.ins.Unload(true);
        // The variable still holds its reference. The engine's == treats a destroyed object as
        // null, which Assert.Null wouldn't notice.
        Assert.True(first == null);
        Assert.Equal("Boom(Clone)", EffectsLoader.ins.LoadBattle("Boom")!.name);
    }

    /// <summary>
    /// Tier 1 begins at 2050 and tier 2 at 3000. A size of 0 gives the middle tier, not the lowest.
    /// </summary>
    [Theory]
    [InlineData(2049, 0)]
    [InlineData(2050, 1)]
    [InlineData(2999, 1)]
    [InlineData(3000, 2)]
    [InlineData(0, 1)]
    public void MemoryDeterminesDeviceTier(int megabytes, int tier) => Assert.Equal(tier, ResourcesMgr.GetMemoryTier(megabytes));

    private void Write(string path, string text)
    {
        var full = Path.Combine(_content.FullName, path);
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        File.WriteAllText(full, text);
    }
}
