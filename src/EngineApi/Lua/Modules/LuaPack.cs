/*
 * Translates between Lua values and packed bytes, guided by a format string in slot 1. Pack,
 * Unpack and Size let Parse turn the whole format into a list of items first, so an invalid letter
 * fails before any value is packed or unpacked. Pack takes its values from slot 2 on; Unpack takes
 * the bytes from slot 2 and an optional start, counted from 1, from slot 3. Items follow each
 * other directly, without padding for alignment. Each operation pushes its results and returns
 * their number.
 */
using System.Buffers.Binary;

namespace EngineApi.Lua;

/// <summary>
/// The module "struct": packs numbers and strings into bytes.
/// <code>local text = struct.pack("&lt;i4s", 7, "x")   local id, name, next_place = struct.unpack("&lt;i4s", text)</code>
/// Letters: b B (1 byte), h H (2), i I (4, or the number that a digit gives), l L (8), f, d, s (ends with a zero), c and a length, x (a zero);
/// capitals are unsigned. &lt; and &gt; choose the byte order, which is little-endian at first.
/// </summary>
internal static class LuaPack
{
    public static readonly IReadOnlyDictionary<string, LuaOperation> Operations = new Dictionary<string, LuaOperation>
    {
        ["pack"] = Pack,
        ["unpack"] = Unpack,
        ["size"] = Size,
    };

    /// <summary>Lua's stack always has room for this many results: border.lua, through which scripts call the host, sees to that.</summary>
    private const int MaxResults = 30;

    /// <summary>
    /// Size is in bytes, with 0 for 's', whose length depends on the text. The byte order is the
    /// one in force where the letter stands, so it can change within a format.
    /// </summary>
    private readonly record struct Item(char Kind, int Size, bool IsBigEndian);

    /// <summary>
    /// The slot starts at the format and moves on before each read. An 'x' writes its zero without
    /// using up an argument.
    /// </summary>
    private static int Pack(LuaState lua, int count)
    {
        using var packed = new MemoryStream();
        Span<byte> bytes = stackalloc byte[8];
        var slot = 1;
        foreach (var item in Parse(lua))
        {
            switch (item.Kind)
            {
                case 'x':
                    packed.WriteByte(0);
                    break;
                case 's' or 'c':
                    var text = LuaConverter<LuaBytes>.Instance.Read(lua, ++slot).Data.Span;
                    // For 'c' a longer text is cut to the size and a shorter one is refused; 's'
                    // has size 0 and takes the whole text.
                    var length = item.Size > 0 ? item.Size : text.Length;
                    packed.Write(text.Length >= length ? text[..length] : throw new LuaArgumentException($"arg {slot} is shorter than {length}"));
                    if (item.Kind == 's')
                    {
                        packed.WriteByte(0);
                    }
                    break;
                default:
                    // Floats are taken as their bit patterns and integers in two's complement, so
                    // one path writes them all. Capitals make no difference here, only in Unpack.
                    var bits = item.Kind switch
                    {
                        'f' => BitConverter.SingleToUInt32Bits((float)LuaNumber.Read(lua, ++slot)),
                        'd' => BitConverter.DoubleToUInt64Bits(LuaNumber.Read(lua, ++slot)),
                        _ => (ulong)LuaConverter<long>.Instance.Read(lua, ++slot),
                    };
                    // The low bytes come first, so cutting to the item's size drops the high ones:
                    // 258 as 'h' gives 02 01, and 300 as 'b' gives 44. Reversing just these bytes
                    // makes them big-endian, 01 02 for 258.
                    BinaryPrimitives.WriteUInt64LittleEndian(bytes, bits);
                    if (item.IsBigEndian)
                    {
                        bytes[..item.Size].Reverse();
                    }
                    packed.Write(bytes[..item.Size]);
                    break;
            }
        }
        // The stream's buffer may be longer than what was written, hence the cut to Length.
        LuaString.PushBytes(lua, packed.GetBuffer().AsSpan(0, (int)packed.Length));
        return 1;
    }

    /// <summary>Returns the values, and the position behind them.</summary>
    private static int Unpack(LuaState lua, int count)
    {
        var bytes = LuaConverter<LuaBytes>.Instance.Read(lua, 2).Data.Span;
        // Scripts count from 1, the span from 0.
        var at = count > 2 ? LuaConverter<int>.Instance.Read(lua, 3) - 1 : 0;
        var results = 0;
        foreach (var item in Parse(lua))
        {
            // A skipped byte yields no value, so it doesn't count towards MaxResults.
            if (item.Kind == 'x')
            {
                at++;
                continue;
            }
            if (++results > MaxResults)
            {
                throw new LuaArgumentException("too many results");
            }
            // A position outside the data leaves nothing to read. Any item then fails the check
            // below, as its size is at least 1 or, for 's', the search for the zero gives -1.
            var rest = at >= 0 && at <= bytes.Length ? bytes[at..] : [];
            var size = item.Kind == 's' ? rest.IndexOf((byte)0) : item.Size;
            if (size < 0 || size > rest.Length)
            {
                throw new LuaArgumentException("data string too short");
            }
            at += size;
            if (item.Kind is 's' or 'c')
            {
                // The ending zero isn't part of the text but has to be stepped over.
                at += item.Kind == 's' ? 1 : 0;
                LuaString.PushBytes(lua, rest[..size]);
                continue;
            }
            var bits = ReadBits(rest[..size], item.IsBigEndian);
            switch (item.Kind)
            {
                case 'f':
                    LuaJit.lua_pushnumber(lua.L, BitConverter.UInt32BitsToSingle((uint)bits));
                    break;
                case 'd':
                    LuaJit.lua_pushnumber(lua.L, BitConverter.UInt64BitsToDouble(bits));
                    break;
                case >= 'A' and <= 'Z':
                    LuaConverter<ulong>.Instance.Push(lua, bits);
                    break;
                default:
                    // Extends the sign: the shift left puts the item's top bit at bit 63, and the
                    // signed shift right copies it down. For 'h' the bytes FE FF give 0xFFFE,
                    // unused is 48, and the result is -2.
                    var unused = 64 - 8 * size;
                    LuaConverter<long>.Instance.Push(lua, (long)(bits << unused) >> unused);
                    break;
            }
        }
        // Counted from 1 again, so a script can pass it as the start of the next unpack.
        LuaJit.lua_pushnumber(lua.L, at + 1);
        return results + 1;
    }

    /// <summary>
    /// "&lt;i4h" gives 6. Signs for the byte order produce no item and add nothing.
    /// </summary>
    private static int Size(LuaState lua, int count)
    {
        LuaJit.lua_pushnumber(lua.L, Parse(lua).Sum(static item =>
            item.Kind == 's' ? throw new LuaArgumentException("format 's' has no fixed size") : item.Size));
        return 1;
    }

    /// <summary>
    /// Puts the least significant byte lowest: 01 02 read as big-endian gives 258. Expects at most
    /// 8 bytes, which holds because 's' and 'c' never get here.
    /// </summary>
    private static ulong ReadBits(ReadOnlySpan<byte> bytes, bool isBigEndian)
    {
        var bits = 0ul;
        for (var i = 0; i < bytes.Length; i++)
        {
            bits |= (ulong)bytes[isBigEndian ? bytes.Length - 1 - i : i] << 8 * i;
        }
        return bits;
    }

    /// <summary>
    /// "&lt;i4s" gives an 'i' of size 4 and an 's' of size 0, both little-endian. Digits are a size
    /// and not a repeat count; letters with a fixed size ignore them, so "h4" is still 2 bytes.
    /// </summary>
    private static List<Item> Parse(LuaState lua)
    {
        var format = LuaString.Read(lua, 1) ?? throw LuaArgumentException.WrongType(lua, 1, "string");
        var items = new List<Item>();
        var isBigEndian = false;
        for (var i = 0; i < format.Length;)
        {
            var kind = format[i++];
            var digits = i;
            while (i < format.Length && char.IsAsciiDigit(format[i]))
            {
                i++;
            }
            var givenSize = i > digits ? int.Parse(format.AsSpan(digits, i - digits)) : 0;
            switch (kind)
            {
                // Both '<' and '=' select little-endian.
                case '<' or '>' or '=':
                    isBigEndian = kind == '>';
                    break;
                case ' ':
                    break;
                default:
                    items.Add(new Item(kind, SizeOf(kind, givenSize), isBigEndian));
                    break;
            }
        }
        return items;
    }

    /// <summary>
    /// Without digits givenSize is 0, which means 4 for 'i' and 1 for 'c'. A size above 8 for 'i'
    /// falls through to the exception, since a value is held in 64 bits.
    /// </summary>
    private static int SizeOf(char kind, int givenSize) => kind switch
    {
        'b' or 'B' or 'x' => 1,
        'h' or 'H' => 2,
        'f' => 4,
        'l' or 'L' or 'd' => 8,
        'i' or 'I' when givenSize is >= 0 and <= 8 => givenSize > 0 ? givenSize : 4,
        'c' => Math.Max(givenSize, 1),
        's' => 0,
        _ => throw new LuaArgumentException($"invalid format option '{kind}'"),
    };
}
