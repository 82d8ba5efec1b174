using System.Text.RegularExpressions;
using Client.Core;
using Client.Script;
using EngineApi.Lua;

namespace Client.Tests.Script;

/// <summary>The lists name members as texts, so no compiler notices when one is renamed.</summary>
public sealed class BoundTypesTests : GameTest
{
    [Fact]
    public void ScriptsFindEveryListedName()
    {
        using var lua = new LuaState(ScriptBinder.Types);
        lua.Run("""
            function missing(path, names)
              local at = _G
              for part in path:gmatch('[^.]+') do
                at = rawget(at, part)
                if not at then return path .. ' ' end
              end
              local gone = ''
              for name in names:gmatch('%S+') do
                local found, trouble = pcall(function() return at[name] end)
                if not found and tostring(trouble):find('Can not find ', 1, true) then gone = gone .. path .. '.' .. name .. ' ' end
              end
              return gone
            end
            """, "test");
        using var missing = lua.GetFunction("missing")!;
        var lines = string.Concat(Libraries.Read("BoundTypes.txt").Select(static list => list.Text)).Replace("\n  ", " ").Split('\n').Where(static line => line.Length > 0 && line[0] != '#');
        var gone = string.Concat(lines.Select(line => line.Split(':')).Select(parts => missing.Call<string>(parts[0].Split(" = ")[0], parts[1].Replace("*", ""))));
        Assert.True(gone.Length == 0, gone);
    }

    [Fact]
    public void EveryTypeThatScriptsNameIsThere()
    {
        using var lua = new LuaState(ScriptBinder.Types);
        var named = Directory.EnumerateFiles(Path.Combine(ContentFiles.FindBasePath(), "lua"), "*.lua", SearchOption.AllDirectories)
            .SelectMany(static file => Regex.Matches(File.ReadAllText(file), @"\bCS\.(\w+)")).Select(static match => match.Groups[1].Value).Distinct();
        lua.Run("function is_there(name) return rawget(CS, name) ~= nil end", "test");
        using var isThere = lua.GetFunction("is_there")!;
        Assert.All(named, name => Assert.True(isThere.Call<bool>(name), name));
    }

    [Fact]
    public void ScriptsWriteAndReadBattleMessages()
    {
        using var lua = new LuaState(ScriptBinder.Types);
        lua.Run("""
            function write() return CS.LuaCodeBridge.CreateMsgLuaMsg():WriteInt32(7):Write(EngineApi.Vector3(1, 2, 3)):Write('end') end
            function read(message) return message.Int .. ' ' .. message.Vector3.z .. ' ' .. message.String end
            """, "test");
        using var write = lua.GetFunction("write")!;
        using var read = lua.GetFunction("read")!;
        var sent = write.Call<MsgStream>()!.Bytes.ToArray();
        Assert.Equal("7 3 end", read.Call<string>(LuaArgument.Of(MsgStream.Create(sent, sent.Length))));
    }
}
