/*
 * Turns a Lua value into JSON bytes without recursion: Write handles one value at a time, while
 * outer tables wait in the Lua table at slot 1 and their progress in _openTables. WriteValue
 * finishes a plain value at once but only opens a table; the loop in Write then asks PushNext for
 * each further value and closes the table when none is left. The writer itself thus needs no more
 * than four stack slots at any depth. The text and the step count are never reset, so an instance
 * serves a single call of Write. Unsupported values and exceeded limits end in a
 * LuaArgumentException.
 */
using System.Buffers;
using System.Globalization;

namespace EngineApi.Lua;

/// <summary>Writes the value at slot 1 as JSON (see <see cref="LuaSafeJson"/>).</summary>
internal sealed class LuaJsonWriter(LuaState lua)
{
    /// <summary>
    /// Counted in bytes: 4 &lt;&lt; 20 is 4,194,304.
    /// </summary>
    private const int MaxTextLength = 4 << 20;

    /// <summary>Up to this length a list may have any number of gaps.</summary>
    private const int MaxSparseListLength = 10;

    /// <summary>
    /// The bytes that WriteText escapes. Those from 128 up aren't among them, so UTF-8 passes
    /// through unchanged.
    /// </summary>
    private static readonly SearchValues<byte> s_special =
        SearchValues.Create([.. Enumerable.Range(0, 32).Select(static code => (byte)code), (byte)'"', (byte)'\\', 127]);

    private readonly ArrayBufferWriter<byte> _text = new();
    /// <summary>
    /// The innermost table is on top. When another one opens inside n tables, the innermost of
    /// these is put aside at index 2n of the table at slot 1, and its key at 2n + 1.
    /// </summary>
    private readonly Stack<Level> _openTables = [];
    private int _steps;

    /// <param name="Length">-1 for an object.</param>
    /// <param name="Written">How many of its values are written.</param>
    private readonly record struct Level(int Length, int Written);

    public ReadOnlySpan<byte> Write()
    {
        // Stack slots: 1 the outer tables and the keys at which they continue, 2 the table that is being written, 3 the last key in it
        LuaJit.lua_settop(lua.L, 1);
        // The helper table goes below the value, which moves to slot 2, where EnterTable expects
        // an outermost table.
        LuaJit.lua_createtable(lua.L, 0, 0);
        LuaJit.lua_insert(lua.L, 1);
        WriteValue();
        while (_openTables.TryPop(out var level))
        {
            if (PushNext(level))
            {
                // The level has to be back before WriteValue, because EnterTable takes the top
                // level for the table around a new one.
                _openTables.Push(level with { Written = level.Written + 1 });
                WriteValue();
                continue;
            }
            Add(level.Length < 0 ? "}"u8 : "]"u8);
            LuaJit.lua_settop(lua.L, 1);
            if (_openTables.TryPeek(out var outer))
            {
                // The count no longer includes the closed table, so these are the indexes that
                // EnterTable used. An object also needs its last key, from which lua_next
                // continues.
                LuaJit.lua_rawgeti(lua.L, 1, 2 * _openTables.Count);
                if (outer.Length < 0)
                {
                    LuaJit.lua_rawgeti(lua.L, 1, 2 * _openTables.Count + 1);
                }
            }
        }
        return _text.WrittenSpan;
    }

    /// <summary>Pushes the next value and writes its key. False at the end of the table.</summary>
    private bool PushNext(Level level)
    {
        // lua_next replaces the key in slot 3 by the next key and its value; at the end it only
        // removes the key.
        if (level.Length < 0 ? LuaJit.lua_next(lua.L, 2) == 0 : level.Written == level.Length)
        {
            return false;
        }
        if (level.Written > 0)
        {
            Add(","u8);
        }
        if (level.Length >= 0)
        {
            // A gap yields nil, which WriteValue writes as null, so later values keep their
            // positions.
            LuaJit.lua_rawgeti(lua.L, 2, level.Written + 1);
            return true;
        }
        switch (lua.GetKind(3))
        {
            case LuaKind.String:
                WriteText(3);
                break;
            case LuaKind.Number:
                // The key is read with lua_tonumber, which leaves it a number in its slot. Turning
                // it into a string there would confuse the next lua_next.
                Add("\""u8);
                WriteNumber(3);
                Add("\""u8);
                break;
            default:
                throw new LuaArgumentException("Cannot serialise table: table key must be a number or string");
        }
        Add(":"u8);
        return true;
    }

    /// <summary>Writes the value on top of the stack and pops it. Of a table it only writes the beginning; <see cref="Write"/> does the rest.</summary>
    private void WriteValue()
    {
        CountStep();
        switch (lua.GetKind(-1))
        {
            case LuaKind.Table:
                EnterTable();
                return;
            case LuaKind.String:
                WriteText(-1);
                break;
            case LuaKind.Number:
                WriteNumber(-1);
                break;
            case LuaKind.Boolean:
                Add(LuaJit.lua_toboolean(lua.L, -1) != 0 ? "true"u8 : "false"u8);
                break;
            case LuaKind.Nil or LuaKind.LightUserdata:
                Add("null"u8);
                break;
            case var kind:
                throw new LuaArgumentException($"Cannot serialise {kind.ToString().ToLowerInvariant()}: type not supported");
        }
        // Pops only the value, so an object's key stays in slot 3 for lua_next.
        LuaJit.lua_settop(lua.L, -2);
    }

    /// <summary>Starts to write the table on top of the stack, and puts the one around it aside.</summary>
    private void EnterTable()
    {
        // This also stops a table that contains itself.
        if (_openTables.Count >= LuaSafeJson.MaxDepth)
        {
            throw new LuaArgumentException($"Cannot serialise, excessive depth ({_openTables.Count + 1})");
        }
        if (_openTables.TryPeek(out var outer))
        {
            // Table, key, new table become new table, table, key, so that the calls below can pop
            // first the key and then the table. With one table open they land at 3 and 2.
            LuaJit.lua_insert(lua.L, 2);
            if (outer.Length < 0)
            {
                LuaJit.lua_rawseti(lua.L, 1, 2 * _openTables.Count + 1);
            }
            LuaJit.lua_rawseti(lua.L, 1, 2 * _openTables.Count);
        }
        var length = GetListLength();
        Add(length < 0 ? "{"u8 : "["u8);
        _openTables.Push(new(length, 0));
        if (length < 0)
        {
            LuaJit.lua_pushnil(lua.L);
        }
    }

    /// <summary>-1 for a table that becomes an object.</summary>
    private int GetListLength()
    {
        // Only whole keys from 1 up make a list, and the largest is its length. A table { 1, 2, x
        // = 3 } becomes an object with the keys "1", "2" and "x".
        var (entries, length) = (0, 0d);
        LuaJit.lua_pushnil(lua.L);
        while (LuaJit.lua_next(lua.L, 2) != 0)
        {
            CountStep();
            if (lua.GetKind(3) != LuaKind.Number || LuaJit.lua_tonumber(lua.L, 3) is var listIndex && (listIndex < 1 || listIndex != Math.Floor(listIndex)))
            {
                LuaJit.lua_settop(lua.L, 2);
                return -1;
            }
            (entries, length) = (entries + 1, Math.Max(length, listIndex));
            LuaJit.lua_settop(lua.L, 3);
        }
        // Keys 1 and 12 give length 12 with 2 entries, and 12 > 4 throws; keys 1 and 10 pass and
        // get eight nulls between them. The check also bounds the length before the cast to int.
        if (length > MaxSparseListLength && length > 2.0 * entries)
        {
            throw new LuaArgumentException("Cannot serialise table: excessively sparse array");
        }
        // An empty table could be either kind and becomes {}.
        return entries == 0 ? -1 : (int)length;
    }

    private void WriteText(int slot)
    {
        Add("\""u8);
        var rest = LuaString.ReadBytes(lua, slot);
        for (int next; (next = rest.IndexOfAny(s_special)) >= 0; rest = rest[(next + 1)..])
        {
            Add(rest[..next]);
            Add(rest[next] switch
            {
                (byte)'"' => "\\\""u8,
                (byte)'\\' => "\\\\"u8,
                (byte)'\n' => "\\n"u8,
                (byte)'\t' => "\\t"u8,
                (byte)'\r' => "\\r"u8,
                var code => System.Text.Encoding.ASCII.GetBytes($"\\u{code:x4}"),
            });
        }
        Add(rest);
        Add("\""u8);
    }

    private void WriteNumber(int slot)
    {
        var number = LuaJit.lua_tonumber(lua.L, slot);
        if (!double.IsFinite(number))
        {
            throw new LuaArgumentException("Cannot serialise number: must not be NaN or Infinity");
        }
        Span<byte> digits = stackalloc byte[32];
        // Whole numbers keep their digits, where G14 would turn 123456789012345680 into
        // 1.2345678901235E+17. Others are rounded to 14 digits, so 1/3 gives 0.33333333333333.
        // Below 1e19 there are at most 19 digits and a sign, which fit into the buffer.
        _ = number.TryFormat(digits, out var length, number == Math.Floor(number) && Math.Abs(number) < 1e19 ? "F0" : "G14", CultureInfo.InvariantCulture);
        Add(digits[..length]);
    }

    /// <summary>
    /// The limit is checked after writing, so the buffer may exceed it by one piece when the
    /// exception is thrown.
    /// </summary>
    private void Add(ReadOnlySpan<byte> text)
    {
        _text.Write(text);
        if (_text.WrittenCount > MaxTextLength)
        {
            throw new LuaArgumentException("Cannot serialise: text too long");
        }
    }

    /// <summary>
    /// A step is a value written or an entry scanned by GetListLength, so a long scan that writes
    /// nothing reaches CheckTime as well.
    /// </summary>
    private void CountStep()
    {
        if (++_steps % LuaSafeJson.StepsPerTimeCheck == 0)
        {
            lua.CheckTime();
        }
    }
}
