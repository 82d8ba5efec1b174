using System.Text;
using Client.Data;

namespace Client.Script;

/// <summary>Opens the script bundles of a packaged build; those of an update take precedence over those that came with the game.</summary>
public sealed class LuaScriptLoader : ResourceLoader<LuaScriptLoader>
{
    /// <summary>The key with which the scripts are encrypted, from the build's settings.</summary>
    public static byte[] ABC { get; } = Encoding.ASCII.GetBytes(ContentFiles.ReadText("build/__SCRIPT_KEY__.txt")?.Trim() ?? "");

    public override string GetAssetPathPreName() => "Lua/";

    /// <summary>Does nothing: scripts stay loaded when all other bundles are removed.</summary>
    public override void RemoveAllAssetbundles(bool force)
    {
    }

    public override void Destroy()
    {
        if (ReferenceEquals(ins, this))
        {
            ScriptFileReader.Instance.Dispose();
        }
        base.Destroy();
    }

    protected override void Awake()
    {
        base.Awake();
        foreach (var file in ContentFiles.List(ScriptFileReader.GetOSDir(), ".ab"))
        {
            if (ContentFiles.ReadBytes(file) is { } bytes)
            {
                ScriptFileReader.Instance.AddSearchBundle(Path.GetFileNameWithoutExtension(file), new ScriptBundle(bytes));
            }
        }
    }
}
