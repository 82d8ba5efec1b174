namespace Client.Script;

/// <summary>The location of a script in a packaged build: "ui/login/LoginPanel" is "LoginPanel.lua.bytes" in the bundle "lua_ui_login".</summary>
public readonly record struct ScriptAsset(string Bundle, string Name)
{
    public static ScriptAsset FromPath(string path)
    {
        var slash = path.LastIndexOf('/');
        var (bundle, name) = slash > 0 ? ("lua_" + path[..slash].Replace('/', '_').ToLowerInvariant(), path[(slash + 1)..]) : ("lua", path);
        return new(bundle, (name.EndsWith(".lua", StringComparison.Ordinal) ? name : name + ".lua") + ".bytes");
    }
}
