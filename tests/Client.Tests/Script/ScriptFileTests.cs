/*
 * Tests how script paths map to bundles, how encrypted bundles are built and read back, and how
 * the XXTEA cipher treats data and keys. Each test gets its own temporary folder and headless
 * host, and the tests that read scripts point the static content root into that folder before they
 * use the reader. Dispose sets the root back, since it would otherwise lead later tests to a
 * deleted folder.
 */
using System.Text;
using Client.Maps;
using Client.Script;

namespace Client.Tests.Script;

public sealed class ScriptFileTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    private readonly HeadlessHost _host = new();

    public void Dispose()
    {
        _host.Dispose();
        Directory.Delete(_folder, true);
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
    }

    /// <summary>
    /// Folders are lower-cased and joined to "lua" with underscores, while the file name keeps its
    /// case: "A/B/c.lua" gives "lua_a_b" and "c.lua.bytes". A leading slash without a folder stays
    /// in the file name.
    /// </summary>
    [Theory]
    [InlineData("Main.lua", "lua", "Main.lua.bytes")]
    [InlineData("Main", "lua", "Main.lua.bytes")]
    [InlineData("ui/login/LoginPanel", "lua_ui_login", "LoginPanel.lua.bytes")]
    [InlineData("A/B/c.lua", "lua_a_b", "c.lua.bytes")]
    [InlineData("/x", "lua", "/x.lua.bytes")]
    public void ScriptPathGivesBundleAndFileName(string path, string bundle, string name) =>
        Assert.Equal(new ScriptAsset(bundle, name), ScriptAsset.FromPath(path));

    [Fact]
    public void PackagedScriptsAreReadFromEncryptedBundles()
    {
        var (plain, packed) = (Path.Combine(_folder, "plain"), Path.Combine(_folder, "content", "lua"));
        Directory.CreateDirectory(Path.Combine(plain, "ui", "Shop"));
        File.WriteAllText(Path.Combine(plain, "Main.lua"), "return 1");
        File.WriteAllText(Path.Combine(plain, "ui", "Shop", "Door.lua"), "return '你好'");
        // The "tables" folder is not created beforehand, so this relies on AtomicFile.Write to
        // make it.
        AtomicFile.Write(Path.Combine(plain, "tables", "things.lua"), "TBX = { things = { ['7'] = { name = 'crate' } } }");
        ScriptBundle.CreateBundles(plain, packed, key: LuaScriptLoader.ABC);
        // Latin-1 turns each byte into one character, so binary data can be searched for readable
        // script text.
        Assert.DoesNotContain("return", Encoding.Latin1.GetString(File.ReadAllBytes(Path.Combine(packed, "lua.ab"))));

        ContentFiles.SetRoots(Path.Combine(_folder, "content"));
        var loader = new GameObject().AddComponent<LuaScriptLoader>();
        var reader = ScriptFileReader.Instance;
        Assert.Equal("return 1", Encoding.UTF8.GetString(reader.ReadFile("Main.lua")!));
        Assert.Equal("return '你好'", Encoding.UTF8.GetString(reader.ReadFile("ui/Shop/Door")!));
        Assert.Null(reader.ReadFile("ui/Shop/Window"));
        // The level of the title screen is built from such tables before the scripts run.
        ScriptTables.CallWithFileReader(static readTable => Assert.Equal("7", Assert.Single(readTable("TBX.things")!).Key));
        // The message keeps the case of the folders, unlike the bundle name from
        // ScriptAsset.FromPath.
        Assert.Equal("\n\tno file 'c.lua' in lua_A_B.ab", reader.FindFileError("A/B/c.lua"));
        loader.Destroy();
        Assert.False(ScriptFileReader.Instance.beZip);
    }

    [Fact]
    public void ScriptsOutsideContentAreNotFound()
    {
        // The file must exist, so that null means the path was refused and not merely that nothing
        // was there. From content/lua, "../../secret" leads exactly to it.
        File.WriteAllText(Path.Combine(_folder, "secret.lua"), "");
        Directory.CreateDirectory(Path.Combine(_folder, "content", "lua"));
        ContentFiles.SetRoots(Path.Combine(_folder, "content"));
        Assert.Null(ScriptFileReader.Instance.ReadFile("../../secret"));
        Assert.Null(ScriptFileReader.Instance.ReadFile(Path.Combine(_folder, "secret")));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(8)]
    [InlineData(1001)]
    public void CipherDecryptsOnlyWithSameKey(int length)
    {
        var data = Enumerable.Range(0, length).Select(static i => (byte)(i * 7)).ToArray();
        Assert.Equal(data, XXTEA.Decrypt(XXTEA.Encrypt(data, "key"u8), "key"u8));
        // Only the first 16 bytes of a key count, so two more bytes change nothing.
        Assert.Equal(XXTEA.Encrypt(data, "0123456789abcdef"u8), XXTEA.Encrypt(data, "0123456789abcdefgh"u8));
        // A wrong key may give null or other bytes. Empty data is exempt, as it has nothing to
        // garble.
        Assert.True(length == 0 || XXTEA.Decrypt(XXTEA.Encrypt(data, "key"u8), "other"u8) is not { } wrong || !wrong.AsSpan().SequenceEqual(data));
    }

    /// <summary>
    /// A fixed result catches a change made to Encrypt and Decrypt alike, which the round trip
    /// above would miss.
    /// </summary>
    [Fact]
    public void CipherMatchesReference() =>
        Assert.Equal("QncB1C0rHQoZ1eRiPM4dsZtRi9pNrp7sqvX76cFXvrrIHXL6", Convert.ToBase64String(XXTEA.Encrypt("Hello World! 你好，中国！"u8, "1234567890"u8)));
}
