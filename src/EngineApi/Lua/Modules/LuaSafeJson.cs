using System.Buffers;
using System.Text.Json;

namespace EngineApi.Lua;

/// <summary>
/// JSON for sandboxed scripts. The native JSON module uses memory that isn't counted, and leaks it if Lua can't allocate a table. Here all memory belongs
/// to Lua or the host, and the time is checked. Unfinished tables are kept in another table, since a call from a script has room for only some 50 values
/// on Lua's stack (see border.lua).
/// </summary>
internal static unsafe class LuaSafeJson
{
    internal const int MaxDepth = 1000;

    /// <summary>The number of steps, such as reading a JSON token, between two checks of the time.</summary>
    internal const int StepsPerTimeCheck = 256;

    /// <summary>Creates the module for scripts.</summary>
    public static LuaTable CreateModule(LuaState lua)
    {
        var module = lua.Runtime.CreateModule(new Dictionary<string, LuaOperation> { ["decode"] = Decode, ["encode"] = Encode });
        module.Push();
        LuaString.Push(lua, "null");
        LuaJit.lua_pushlightuserdata(lua.L, 0);
        LuaJit.lua_rawset(lua.L, -3);
        LuaJit.lua_settop(lua.L, -2);
        return module;
    }

    private static int Decode(LuaState lua, int count)
    {
        if (lua.GetKind(1) != LuaKind.String)
        {
            throw LuaArgumentException.WrongType(lua, 1, "string");
        }
        // The text stays in Lua, so it may be longer than texts that are passed to the game.
        var start = LuaJit.lua_stringdata(lua.L, 1, out var length);
        var reader = new Utf8JsonReader(new ReadOnlySpan<byte>(start, checked((int)length)), new JsonReaderOptions { MaxDepth = MaxDepth });
        LuaJit.lua_settop(lua.L, 1);
        LuaJit.lua_createtable(lua.L, 0, 0);
        // Stack slots: 1 the text, 2 the outer tables, 3 the table that is being filled, 4 the key of the next value
        var outerIndices = new Stack<int>();
        // The index of the next value in a list; 0 in an object.
        var next = 0;
        try
        {
            for (var tokenCount = 1; reader.Read(); tokenCount++)
            {
                if (tokenCount % StepsPerTimeCheck == 0)
                {
                    lua.CheckTime();
                }
                switch (reader.TokenType)
                {
                    case JsonTokenType.PropertyName:
                        PushText(lua, ref reader);
                        continue;
                    case JsonTokenType.StartObject or JsonTokenType.StartArray:
                        LuaJit.lua_createtable(lua.L, 0, 0);
                        if (reader.CurrentDepth > 0)
                        {
                            LuaJit.lua_pushvalue(lua.L, -1);
                            LuaJit.lua_insert(lua.L, 3);
                            AddToTable(lua, 4, ref next);
                            LuaJit.lua_rawseti(lua.L, 2, reader.CurrentDepth);
                        }
                        outerIndices.Push(next);
                        next = reader.TokenType == JsonTokenType.StartArray ? 1 : 0;
                        continue;
                    case JsonTokenType.EndObject or JsonTokenType.EndArray:
                        next = outerIndices.Pop();
                        if (reader.CurrentDepth > 0)
                        {
                            LuaJit.lua_rawgeti(lua.L, 2, reader.CurrentDepth);
                            LuaJit.lua_remove(lua.L, 3);
                        }
                        continue;
                    case JsonTokenType.String:
                        PushText(lua, ref reader);
                        break;
                    case JsonTokenType.Number:
                        LuaJit.lua_pushnumber(lua.L, reader.GetDouble());
                        break;
                    case JsonTokenType.Null:
                        LuaJit.lua_pushlightuserdata(lua.L, 0);
                        break;
                    default:
                        LuaJit.lua_pushboolean(lua.L, reader.TokenType == JsonTokenType.True ? 1 : 0);
                        break;
                }
                if (reader.CurrentDepth > 0)
                {
                    AddToTable(lua, 3, ref next);
                }
            }
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            throw new LuaArgumentException(e.Message);
        }
        return 1;
    }

    /// <summary>Adds the value on top of the stack to the table: to a list at the next index, to an object with the key that lies below the value.</summary>
    private static void AddToTable(LuaState lua, int table, ref int next)
    {
        if (next > 0)
        {
            LuaJit.lua_rawseti(lua.L, table, next++);
        }
        else
        {
            LuaJit.lua_rawset(lua.L, table);
        }
    }

    private static void PushText(LuaState lua, ref Utf8JsonReader reader)
    {
        if (!reader.ValueIsEscaped)
        {
            LuaString.PushBytes(lua, reader.ValueSpan);
            return;
        }
        var text = ArrayPool<byte>.Shared.Rent(reader.ValueSpan.Length);
        LuaString.PushBytes(lua, text.AsSpan(0, reader.CopyString(text)));
        ArrayPool<byte>.Shared.Return(text);
    }

    private static int Encode(LuaState lua, int count)
    {
        LuaString.PushBytes(lua, new LuaJsonWriter(lua).Write());
        return 1;
    }
}
