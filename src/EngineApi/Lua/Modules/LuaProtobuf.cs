/*
 * Converts between Lua tables and protocol buffer bytes by walking message descriptors at run
 * time, without generated classes. Add and Load fill s_messages, from which Encode and Decode look
 * up the type named in slot 1, so a type has to be registered before it is used. Encoding goes
 * from WriteMessage through WriteField, and decoding from PushMessage through PushField; both
 * pairs call each other for nested messages and pass on the depth. Values travel over Lua's stack,
 * so each helper relies on an exact layout of slots and has to leave the stack as its caller
 * expects.
 */
using System.Collections.Concurrent;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace EngineApi.Lua;

/// <summary>
/// The module "pb": converts protocol buffers to tables and back, by the descriptors of their messages.
/// <code>pb.load(descriptor_set)   local bytes = pb.encode("game.Login", { id = 3 })   local login = pb.decode("game.Login", bytes)</code>
/// Messages of the program itself are known after <see cref="Add(Google.Protobuf.Reflection.FileDescriptor)"/> was called for their file.
/// </summary>
public static class LuaProtobuf
{
    /// <summary>Each level of nesting takes a few slots on Lua's stack (see border.lua).</summary>
    private const int MaxMessageDepth = 8;

    /// <summary>
    /// By full name, such as "game.Login". It is static, so all Lua states share it, and a type
    /// that is added again under the same name replaces the earlier one.
    /// </summary>
    private static readonly ConcurrentDictionary<string, MessageDescriptor> s_messages = new();

    /// <summary>
    /// Each operation returns how many results it has pushed.
    /// </summary>
    internal static readonly IReadOnlyDictionary<string, LuaOperation> Operations = new Dictionary<string, LuaOperation>
    {
        ["load"] = Load,
        ["encode"] = Encode,
        ["decode"] = Decode,
    };

    /// <summary>Makes the messages of a file, and of all files that it imports, known to scripts.</summary>
    public static void Add(FileDescriptor file)
    {
        // The recursion ends because files can't import each other in a circle. A file that is
        // reached by two ways just stores the same descriptors twice.
        foreach (var used in file.Dependencies)
        {
            Add(used);
        }
        foreach (var message in file.MessageTypes)
        {
            Add(message);
        }
    }

    /// <summary>
    /// Nested types are registered one by one under their own full names, which include the name of
    /// the outer message.
    /// </summary>
    private static void Add(MessageDescriptor message)
    {
        s_messages[message.FullName] = message;
        foreach (var nested in message.NestedTypes)
        {
            Add(nested);
        }
    }

    /// <summary>
    /// Takes a serialized FileDescriptorSet. A file has to come after those it imports, or building
    /// fails; all files are built before the first is registered, so a set that can't be built adds
    /// nothing.
    /// </summary>
    private static int Load(LuaState lua, int count)
    {
        var set = FileDescriptorSet.Parser.ParseFrom(LuaConverter<LuaBytes>.Instance.Read(lua, 1).Data.Span);
        foreach (var file in FileDescriptor.BuildFromByteStrings(set.File.Select(static file => file.ToByteString())))
        {
            Add(file);
        }
        return 0;
    }

    /// <summary>
    /// Takes the type's name and the table with the values, and returns the bytes as a Lua string.
    /// </summary>
    private static int Encode(LuaState lua, int count)
    {
        LuaString.PushBytes(lua, WriteMessage(lua, FindMessageType(lua), slot: 2, depth: 0).Span);
        return 1;
    }

    /// <summary>
    /// Takes the type's name and the bytes, and returns a new table.
    /// </summary>
    private static int Decode(LuaState lua, int count)
    {
        var bytes = LuaConverter<byte[]>.Instance.Read(lua, 2) ?? throw LuaArgumentException.WrongType(lua, 2, "string");
        PushMessage(lua, FindMessageType(lua), new CodedInputStream(bytes), depth: 0);
        return 1;
    }

    private static MessageDescriptor FindMessageType(LuaState lua)
    {
        var name = LuaString.Read(lua, 1);
        // The dictionary would throw its own exception for null, so a missing name is replaced and
        // reported like an unknown one.
        return s_messages.GetValueOrDefault(name ?? "") ?? throw new LuaArgumentException($"no message type {name}");
    }

    /// <summary>
    /// Returns the bytes without tag or length, since the caller needs the finished size to write
    /// them as a field. Walks the descriptor's fields and not the table, so keys that name no field
    /// are ignored. The slot has to be counted from the bottom, because values are pushed above it.
    /// </summary>
    private static ByteString WriteMessage(LuaState lua, MessageDescriptor message, int slot, int depth)
    {
        if (lua.GetKind(slot) != LuaKind.Table)
        {
            throw LuaArgumentException.WrongType(lua, slot, message.Name);
        }
        // The outermost message has depth 0, so nine messages within each other pass and a tenth
        // fails. A table that contains itself ends here too.
        if (depth > MaxMessageDepth)
        {
            throw new LuaArgumentException("message nested too deep");
        }
        using var bytes = new MemoryStream();
        // Disposing the output flushes it into the stream, which has to happen before the bytes
        // are taken. The stream stays open because Length can't be read from a closed one.
        using (var output = new CodedOutputStream(bytes, leaveOpen: true))
        {
            foreach (var field in message.Fields.InFieldNumberOrder())
            {
                LuaString.Push(lua, field.Name);
                // A raw read runs no metamethods, so no script code is called and no error is
                // raised from it.
                LuaJit.lua_rawget(lua.L, slot);
                // A fixed slot, which stays right while nested messages push further values.
                var value = LuaJit.lua_gettop(lua.L);
                // An absent field is left out. Any other value is written, including 0, false and
                // an empty string.
                if (lua.GetKind(value) == LuaKind.Nil)
                {
                }
                else if (!field.IsRepeated)
                {
                    WriteField(lua, output, field, value, depth);
                }
                else if (lua.GetKind(value) != LuaKind.Table)
                {
                    throw new LuaArgumentException($"{field.Name} must be a table");
                }
                else if (field.IsMap)
                {
                    WriteMap(lua, output, field, value, depth);
                }
                else
                {
                    // Each element gets its own tag, even where the schema asks for the packed
                    // form; parsers have to accept both.
                    for (var i = 1; i <= (int)LuaJit.lua_objlen(lua.L, value); i++)
                    {
                        LuaJit.lua_rawgeti(lua.L, value, i);
                        WriteField(lua, output, field, value + 1, depth);
                        LuaJit.lua_settop(lua.L, value);
                    }
                }
                // Drops the value and whatever is above it, so the next field finds the stack as
                // this one did.
                LuaJit.lua_settop(lua.L, value - 1);
            }
        }
        return ByteString.CopyFrom(bytes.GetBuffer().AsSpan(0, (int)bytes.Length));
    }

    /// <summary>
    /// On the wire a map is a repeated message with the key as field 1 and the value as field 2.
    /// Expects the map on top of the stack, so that lua_next puts the key at slot + 1 and the value
    /// at slot + 2.
    /// </summary>
    private static void WriteMap(LuaState lua, CodedOutputStream output, FieldDescriptor field, int slot, int depth)
    {
        var (key, value) = (field.MessageType.FindFieldByNumber(1), field.MessageType.FindFieldByNumber(2));
        LuaJit.lua_pushnil(lua.L);
        while (LuaJit.lua_next(lua.L, slot) != 0)
        {
            // The entry needs a buffer of its own, because its length stands before its content.
            using var bytes = new MemoryStream();
            using (var entry = new CodedOutputStream(bytes, leaveOpen: true))
            {
                WriteField(lua, entry, key, slot + 1, depth);
                WriteField(lua, entry, value, slot + 2, depth);
            }
            output.WriteTag(field.FieldNumber, WireFormat.WireType.LengthDelimited);
            output.WriteBytes(ByteString.CopyFrom(bytes.GetBuffer().AsSpan(0, (int)bytes.Length)));
            // Removes the value but keeps the key, from which lua_next continues.
            LuaJit.lua_settop(lua.L, slot + 1);
        }
    }

    /// <summary>
    /// Writes the tag and a single value; repetition is up to the caller. The converters read the
    /// slot according to the field's type.
    /// </summary>
    private static void WriteField(LuaState lua, CodedOutputStream output, FieldDescriptor field, int slot, int depth)
    {
        output.WriteTag(field.FieldNumber, GetWireType(field.FieldType));
        switch (field.FieldType)
        {
            case FieldType.Double:
                output.WriteDouble(LuaNumber.Read(lua, slot));
                break;
            case FieldType.Float:
                output.WriteFloat((float)LuaNumber.Read(lua, slot));
                break;
            case FieldType.Bool:
                output.WriteBool(LuaConverter<bool>.Instance.Read(lua, slot));
                break;
            case FieldType.String or FieldType.Bytes:
                // Lua strings are bytes, and both types have the same form on the wire, so text is
                // written as it is, without a check for valid UTF-8.
                output.WriteBytes(ByteString.CopyFrom(LuaConverter<LuaBytes>.Instance.Read(lua, slot).Data.Span));
                break;
            case FieldType.Message:
                // Only here does the depth grow while encoding, also for messages that are values
                // of a map.
                output.WriteBytes(WriteMessage(lua, field.MessageType, slot, depth + 1));
                break;
            case FieldType.UInt64:
                output.WriteUInt64(LuaConverter<ulong>.Instance.Read(lua, slot));
                break;
            case FieldType.Fixed64:
                output.WriteFixed64(LuaConverter<ulong>.Instance.Read(lua, slot));
                break;
            case FieldType.UInt32:
                output.WriteUInt32(LuaConverter<uint>.Instance.Read(lua, slot));
                break;
            case FieldType.Fixed32:
                output.WriteFixed32(LuaConverter<uint>.Instance.Read(lua, slot));
                break;
            case FieldType.SFixed64:
                output.WriteSFixed64(LuaConverter<long>.Instance.Read(lua, slot));
                break;
            case FieldType.SFixed32:
                output.WriteSFixed32(LuaConverter<int>.Instance.Read(lua, slot));
                break;
            case FieldType.SInt64:
                output.WriteSInt64(LuaConverter<long>.Instance.Read(lua, slot));
                break;
            case FieldType.SInt32:
                output.WriteSInt32(LuaConverter<int>.Instance.Read(lua, slot));
                break;
            case FieldType.Int64:
                output.WriteInt64(LuaConverter<long>.Instance.Read(lua, slot));
                break;
            // Int32 and enums come here, so scripts give an enum by its number and not by its
            // name.
            default:
                output.WriteInt32(LuaConverter<int>.Instance.Read(lua, slot));
                break;
        }
    }

    /// <summary>
    /// Leaves exactly one new value on the stack, the table. Reads to the end of the input, so a
    /// nested message needs an input that holds nothing else.
    /// </summary>
    private static void PushMessage(LuaState lua, MessageDescriptor message, CodedInputStream input, int depth)
    {
        if (depth > MaxMessageDepth)
        {
            throw new LuaArgumentException("message nested too deep");
        }
        LuaJit.lua_createtable(lua.L, 0, message.Fields.InDeclarationOrder().Count);
        var table = LuaJit.lua_gettop(lua.L);
        // The tables for repeated fields have to exist before reading starts, since the loop below
        // looks them up to add elements.
        foreach (var field in message.Fields.InDeclarationOrder())
        {
            // Missing fields get their defaults, unless scripts have to see that they are missing.
            if (field.IsRepeated || !field.HasPresence)
            {
                LuaString.Push(lua, field.Name);
                PushDefault(lua, field);
                LuaJit.lua_rawset(lua.L, table);
            }
        }
        // ReadTag returns 0 at the end of the input.
        while (input.ReadTag() is var tag and not 0)
        {
            var field = message.FindFieldByNumber(WireFormat.GetTagFieldNumber(tag));
            // Fields that the descriptor doesn't know are passed over, so bytes from a newer
            // schema can still be read. Groups are skipped as a whole.
            if (field is null || field.FieldType == FieldType.Group)
            {
                input.SkipLastField();
                continue;
            }
            // The name goes below the value, as rawset expects. If a single field occurs more than
            // once, the last value replaces the earlier ones.
            LuaString.Push(lua, field.Name);
            if (!field.IsRepeated)
            {
                PushField(lua, field, input, depth);
                LuaJit.lua_rawset(lua.L, table);
                continue;
            }
            // Replaces the name on the stack by the list or map that was created above.
            LuaJit.lua_rawget(lua.L, table);
            if (field.IsMap)
            {
                // The entry is decoded as a message of its own and counts as one level of nesting,
                // so a message in its value is two levels deeper than the map's owner.
                PushField(lua, field, input, depth);
                AddEntry(lua);
            }
            else if (
                WireFormat.GetTagWireType(tag) == WireFormat.WireType.LengthDelimited && GetWireType(field.FieldType) != WireFormat.WireType.LengthDelimited)
            {
                // Packed form: one tag and length for many numbers. For a repeated int32 with
                // number 1, the bytes 0A 03 01 02 03 are the tag, the length 3 and the values 1, 2
                // and 3.
                var packed = input.ReadBytes().CreateCodedInput();
                while (!packed.IsAtEnd)
                {
                    PushField(lua, field, packed, depth);
                    Append(lua);
                }
            }
            else
            {
                PushField(lua, field, input, depth);
                Append(lua);
            }
            // Removes the list, or the map and its entry, so that the message's table is on top
            // again.
            LuaJit.lua_settop(lua.L, table);
        }
    }

    /// <summary>
    /// Expects the list and above it the value, which is popped. The first value finds length 0 and
    /// goes to index 1.
    /// </summary>
    private static void Append(LuaState lua) => LuaJit.lua_rawseti(lua.L, -2, (int)LuaJit.lua_objlen(lua.L, -2) + 1);

    /// <summary>Expects the map on the stack, and above it an entry with "key" and "value".</summary>
    private static void AddEntry(LuaState lua)
    {
        var entry = LuaJit.lua_gettop(lua.L);
        LuaString.Push(lua, "key");
        LuaJit.lua_rawget(lua.L, entry);
        if (lua.GetKind(-1) == LuaKind.Nil)
        {
            // Lua would raise an error here, which must not happen in host code.
            throw new LuaArgumentException("map entry without key");
        }
        // Key and value are now above the entry, and the map is right below it at entry - 1. A nil
        // value adds nothing to the map. The entry itself stays on the stack, and the caller
        // removes it.
        LuaString.Push(lua, "value");
        LuaJit.lua_rawget(lua.L, entry);
        LuaJit.lua_rawset(lua.L, entry - 1);
    }

    /// <summary>
    /// Pushes one value. Repeated fields, maps included, start as an empty table; numbers of all
    /// widths and enums start as 0. Single messages don't get here, since they have presence.
    /// </summary>
    private static void PushDefault(LuaState lua, FieldDescriptor field)
    {
        if (field.IsRepeated)
        {
            LuaJit.lua_createtable(lua.L, 0, 0);
        }
        else if (field.FieldType == FieldType.Bool)
        {
            LuaJit.lua_pushboolean(lua.L, 0);
        }
        else if (field.FieldType is FieldType.String or FieldType.Bytes)
        {
            LuaString.PushBytes(lua, []);
        }
        else
        {
            LuaJit.lua_pushnumber(lua.L, 0);
        }
    }

    /// <summary>
    /// Pushes exactly one value, whose tag the caller has already read, or which has none in a
    /// packed list. Numbers of up to 32 bits fit exactly into a Lua number; 64-bit integers go
    /// through a converter, because a double is exact only up to 2^53.
    /// </summary>
    private static void PushField(LuaState lua, FieldDescriptor field, CodedInputStream input, int depth)
    {
        switch (field.FieldType)
        {
            case FieldType.Double:
                LuaJit.lua_pushnumber(lua.L, input.ReadDouble());
                break;
            case FieldType.Float:
                // The float is widened to a double, so 0.1 arrives as about 0.100000001.
                LuaJit.lua_pushnumber(lua.L, input.ReadFloat());
                break;
            case FieldType.Bool:
                LuaJit.lua_pushboolean(lua.L, input.ReadBool() ? 1 : 0);
                break;
            case FieldType.String or FieldType.Bytes:
                // Read as bytes for both types, so text that isn't valid UTF-8 reaches the script
                // unchanged.
                LuaString.PushBytes(lua, input.ReadBytes().Span);
                break;
            case FieldType.Message:
                // The nested bytes become an input of their own, whose end is the end of the
                // message for PushMessage.
                PushMessage(lua, field.MessageType, input.ReadBytes().CreateCodedInput(), depth + 1);
                break;
            case FieldType.UInt64:
                LuaConverter<ulong>.Instance.Push(lua, input.ReadUInt64());
                break;
            case FieldType.Fixed64:
                LuaConverter<ulong>.Instance.Push(lua, input.ReadFixed64());
                break;
            case FieldType.UInt32:
                LuaJit.lua_pushnumber(lua.L, input.ReadUInt32());
                break;
            case FieldType.Fixed32:
                LuaJit.lua_pushnumber(lua.L, input.ReadFixed32());
                break;
            case FieldType.SFixed64:
                LuaConverter<long>.Instance.Push(lua, input.ReadSFixed64());
                break;
            case FieldType.SFixed32:
                LuaJit.lua_pushnumber(lua.L, input.ReadSFixed32());
                break;
            case FieldType.SInt64:
                LuaConverter<long>.Instance.Push(lua, input.ReadSInt64());
                break;
            case FieldType.SInt32:
                LuaJit.lua_pushnumber(lua.L, input.ReadSInt32());
                break;
            case FieldType.Int64:
                LuaConverter<long>.Instance.Push(lua, input.ReadInt64());
                break;
            // Enums arrive as their numbers, including those that the descriptor has no name for.
            default:
                LuaJit.lua_pushnumber(lua.L, input.ReadInt32());
                break;
        }
    }

    /// <summary>
    /// Encoding takes the type for its tags from here, and decoding compares it with the tag it
    /// read to recognise packed lists. Integers without a fixed width, Bool and enums are varints.
    /// </summary>
    private static WireFormat.WireType GetWireType(FieldType type) => type switch
    {
        FieldType.Double or FieldType.Fixed64 or FieldType.SFixed64 => WireFormat.WireType.Fixed64,
        FieldType.Float or FieldType.Fixed32 or FieldType.SFixed32 => WireFormat.WireType.Fixed32,
        FieldType.String or FieldType.Bytes or FieldType.Message => WireFormat.WireType.LengthDelimited,
        _ => WireFormat.WireType.Varint,
    };
}
