using System.Globalization;
using System.Text.RegularExpressions;

namespace EngineApi.Lua;

/// <summary>The functions that json.lua calls.</summary>
internal static partial class LuaJson
{
    private static readonly Dictionary<string, LuaOperation> s_operations = new()
    {
        // (JSON, mark) returns the JSON with long integers as strings that begin with the mark.
        ["mark"] = static (lua, _) =>
        {
            var mark = LuaString.Read(lua, 2);
            LuaString.Push(lua, LongNumbers().Replace(LuaString.Read(lua, 1)!, found => found.Value[0] == '"' ? found.Value : $"\"{mark}{found.Value}\""));
            return 1;
        },
        // (digits) returns the number.
        ["number"] = static (lua, _) =>
        {
            var digits = LuaString.Read(lua, 1);
            LuaConverter.PushAny(lua, long.TryParse(digits, CultureInfo.InvariantCulture, out var whole) ? whole
                : ulong.TryParse(digits, CultureInfo.InvariantCulture, out var large) ? large
                : (object)double.Parse(digits!, CultureInfo.InvariantCulture));
            return 1;
        },
        // (value) returns the digits of a 64-bit integer that is passed as an object, since it is too big for a Lua number; nil for any other value.
        ["digits"] = static (lua, _) =>
        {
            LuaConverter.PushAny(lua, lua.Objects.Get(1) is long or ulong ? lua.Objects.Get(1)!.ToString() : null);
            return 1;
        },
    };

    /// <summary>Creates the function that wraps cjson's <c>luaopen</c> function, so that its module keeps all digits of integers.</summary>
    public static LuaFunction CreateOpenerWrapper(LuaState lua)
    {
        using var operations = lua.Runtime.CreateModule(s_operations);
        return lua.Runtime.RunScript<LuaFunction>("json", operations, lua.Dialect.KeepsWideIntegers)!;
    }

    /// <summary>Also finds strings, so that digits within them aren't taken for numbers.</summary>
    [GeneratedRegex("""
        "(?>[^"\\]|\\.)*"|(?<![\w.+-])-?\d{16,}(?![\d.eE])
        """, RegexOptions.Singleline)]
    private static partial Regex LongNumbers();
}
