/*
 * Carries text between the host and Lua: Push encodes it into a temporary buffer and gives that to
 * PushBytes, Read decodes what ReadBytes finds. Lua copies pushed bytes, so the buffer can be
 * released at once. ReadBytes copies nothing: its span points into Lua's memory.
 */
using System.Buffers;
using System.Text;

namespace EngineApi.Lua;

/// <summary>Converts strings between scripts (UTF-8) and the host (UTF-16).</summary>
internal static unsafe class LuaString
{
    public static void Push(LuaState lua, ReadOnlySpan<char> text)
    {
        const int MaxStackallocLength = 170;
        if (text.Length <= MaxStackallocLength)
        {
            // A UTF-16 unit needs at most 3 bytes in UTF-8 (a surrogate pair takes 4 for two
            // units), so 510 bytes are enough for 170.
            Span<byte> bytes = stackalloc byte[MaxStackallocLength * 3];
            PushBytes(lua, bytes[..Encoding.UTF8.GetBytes(text, bytes)]);
            return;
        }
        var rented = ArrayPool<byte>.Shared.Rent(Encoding.UTF8.GetByteCount(text));
        PushBytes(lua, rented.AsSpan(0, Encoding.UTF8.GetBytes(text, rented)));
        ArrayPool<byte>.Shared.Return(rented);
    }

    public static void PushBytes(LuaState lua, ReadOnlySpan<byte> bytes)
    {
        fixed (byte* start = bytes)
        {
            // Pinning an empty span gives null, so an empty string is pushed from this local byte
            // with length 0.
            var nothing = (byte)0;
            LuaJit.lua_pushlstring(lua.L, start is null ? &nothing : start, (nuint)bytes.Length);
        }
    }

    /// <summary>The text of a string or number; null for any other value.</summary>
    public static string? Read(LuaState lua, int slot) => lua.GetKind(slot) switch
    {
        LuaKind.String => TrackMemory(lua, Encoding.UTF8.GetString(ReadBytes(lua, slot))),
        LuaKind.Number => LuaJit.lua_tonumber(lua.L, slot) is var number && number == Math.Floor(number) && Math.Abs(number) < 1e15
            ? ((long)number).ToString()
            : number.ToString("g14"),
        _ => null,
    };

    private static string TrackMemory(LuaState lua, string text)
    {
        lua.TrackMemory(text);
        return text;
    }

    /// <summary>A string's bytes, valid as long as it stays on the stack.</summary>
    public static ReadOnlySpan<byte> ReadBytes(LuaState lua, int slot)
    {
        var start = LuaJit.lua_stringdata(lua.L, slot, out var length);
        // The validator sees a longer length as int.MaxValue; the checked cast below then throws
        // for it.
        lua.Validator?.ValidateTextLength((int)Math.Min(length, int.MaxValue));
        return new ReadOnlySpan<byte>(start, checked((int)length));
    }
}
