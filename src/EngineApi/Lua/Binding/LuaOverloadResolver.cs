namespace EngineApi.Lua;

/// <summary>Resolves overloads: by the number of arguments, and by their kinds if several overloads take that number.</summary>
internal sealed class LuaOverloadResolver
{
    private readonly string _noMatchMessage;

    /// <summary>By the number of arguments; the last entry is for all higher ones.</summary>
    private readonly LuaOverload[][] _byCount;

    public LuaOverloadResolver(LuaOverload[] overloads, string noMatchMessage, int maxExtraArguments)
    {
        _noMatchMessage = noMatchMessage;
        _byCount = new LuaOverload[overloads.Max(static overload => overload.MinArguments) + 3][];
        for (var count = 0; count < _byCount.Length; count++)
        {
            _byCount[count] = [.. overloads.Where(overload => overload.AcceptsCount(count, maxExtraArguments))];
        }
    }

    public int Call(LuaState lua, int count)
    {
        var overloads = _byCount[Math.Min(count, _byCount.Length - 1)];
        if (overloads.Length == 1)
        {
            return overloads[0].Call(lua, count);
        }
        return (Find(lua, overloads, count, isExact: true) ?? Find(lua, overloads, count, isExact: false) ?? throw new LuaArgumentException(_noMatchMessage))
            .Call(lua, count);
    }

    private static LuaOverload? Find(LuaState lua, LuaOverload[] overloads, int count, bool isExact)
    {
        foreach (var overload in overloads)
        {
            if (overload.Fits(lua, count, isExact))
            {
                return overload;
            }
        }
        return null;
    }
}
