/*
 * Reads and writes a two-field message by hand in the protocol-buffer wire format; ToBytes and
 * Parse must agree on field numbers and wire types.
 */
using Google.Protobuf;

namespace Client.Core;

/// <summary>Who enters a room, as a protocol-buffer record.</summary>
public sealed record EnterRoomMsg
{
    private const int PeerNameField = 1;
    private const int RandSeedField = 2;

    public string peer_name { get; set; } = "";

    public uint OBSOLETE_rand_seed { get; set; }

    public static EnterRoomMsg Parse(byte[] bytes)
    {
        var message = new EnterRoomMsg();
        var input = new CodedInputStream(bytes);
        while (input.ReadTag() is var tag and not 0)
        {
            // A tag joins number and wire type: field 1, length-delimited, is 1 * 8 + 2 = 10. A
            // known number with another wire type is therefore skipped like an unknown field.
            if (tag == WireFormat.MakeTag(PeerNameField, WireFormat.WireType.LengthDelimited))
            {
                message.peer_name = input.ReadString();
            }
            else if (tag == WireFormat.MakeTag(RandSeedField, WireFormat.WireType.Varint))
            {
                message.OBSOLETE_rand_seed = input.ReadUInt32();
            }
            else
            {
                input.SkipLastField();
            }
        }
        return message;
    }

    public byte[] ToBytes()
    {
        var bytes = new MemoryStream();
        // Disposing the output flushes its buffer, so this must end before ToArray.
        using (var output = new CodedOutputStream(bytes))
        {
            if (peer_name != "")
            {
                output.WriteTag(PeerNameField, WireFormat.WireType.LengthDelimited);
                output.WriteString(peer_name);
            }
            // A seed of 0 is left out, and Parse starts from 0, so it survives the round trip.
            if (OBSOLETE_rand_seed != 0)
            {
                output.WriteTag(RandSeedField, WireFormat.WireType.Varint);
                output.WriteUInt32(OBSOLETE_rand_seed);
            }
        }
        return bytes.ToArray();
    }
}
