/*
 * Builds battle messages as raw bytes, using reflection over the message types of the Wire
 * assembly. Next takes the types in turn and writes the header, then AddFields walks the
 * constructor parameters recursively and appends a random value for each. Only the values are
 * random: the layout has to match the real one, or the reader would give up before it uses them.
 */
using System.Reflection;
using System.Runtime.InteropServices;
using System.Text;
using Wire.Battle;

namespace Client.Tests.Net;

/// <summary>Creates well-formed battle messages of all types, with random and partly invalid values.</summary>
internal sealed class MessageFuzzer(int seed)
{
    private static readonly Type[] s_messageTypes =
        [.. typeof(PlayerStatus).Assembly.GetTypes().Where(static type => type.IsDefined(typeof(MessageAttribute)))];

    /// <summary>Mostly valid values, up to the edges of the valid ranges. The last two are too large for a position.</summary>
    private static readonly float[] s_floats = [0, 1, -1, 9.8f, 327, -999, 999, -9999, 9999, 1e-30f, -1e-40f, 0, 5, 3e38f, 1e6f];

    /// <summary>Small values are ids of existing objects.</summary>
    private static readonly long[] s_integers = [0, 1, 2, 3, 4, 5, 6, 7, 31, 40, 100, -1, 255, 10_001, int.MaxValue, int.MinValue, long.MaxValue];

    private readonly System.Random _random = new(seed);
    private int _count;

    /// <summary>Returns a message, each time of the next type.</summary>
    public byte[] Next()
    {
        var type = s_messageTypes[_count++ % s_messageTypes.Length];
        var kind = type.GetCustomAttribute<MessageAttribute>()!;
        List<byte> message = [1, (byte)kind.Type];
        if (kind.Type == MsgType.CUSTOM_CMD)
        {
            message.Add((byte)kind.Custom);
        }
        // Game logic messages carry a second type byte, followed by a zero byte.
        if (kind.Logic != MsgTypeGameLogic._invalid_)
        {
            message.AddRange([(byte)kind.Logic, 0]);
        }
        AddFields(message, type);
        return [.. message];
    }

    private void AddFields(List<byte> to, Type type, bool isHundredths = false)
    {
        if (type.IsEnum)
        {
            type = type.GetEnumUnderlyingType();
        }
        if (type == typeof(string) || type == typeof(PlainText))
        {
            var text = _random.Next(3) == 0 ? "<size=120>EVIL" : Pick(s_integers).ToString();
            // The length counts the closing zero: "7" becomes 2, 0, 0, 0, then the character and
            // 0.
            to.AddRange([.. BitConverter.GetBytes(text.Length + 1), .. Encoding.ASCII.GetBytes(text), 0]);
        }
        else if (type.IsArray)
        {
            // An array gets one element, matching the count of 1 that its length prefix announces.
            AddFields(to, type.GetElementType()!);
        }
        else if (type == typeof(float) && !isHundredths)
        {
            to.AddRange(BitConverter.GetBytes(Pick(s_floats)));
        }
        else if (type.IsPrimitive)
        {
            // Marshal gives 4 bytes for a bool, but the message has 1. Larger numbers are cut to
            // their low bytes: 10,001 is 0x2711, so two bytes become 11 27.
            var size = isHundredths ? 2 : type == typeof(bool) ? 1 : Marshal.SizeOf(type);
            to.AddRange(BitConverter.GetBytes(Pick(s_integers)).Take(size));
        }
        else if (type == typeof(NetPosition) || type == typeof(NetForce) || type == typeof(NetDirection))
        {
            AddFields(to, typeof(float), isHundredths);
            AddFields(to, typeof(float), isHundredths);
        }
        else
        {
            // The longest constructor lists the fields in the order in which they are sent.
            foreach (var field in type.GetConstructors().MaxBy(static constructor => constructor.GetParameters().Length)?.GetParameters() ?? [])
            {
                if (field.GetCustomAttribute<LengthPrefixAttribute>() is { } lengthPrefix)
                {
                    // The count 1 in little-endian order: a prefix of two bytes is 1, 0.
                    to.AddRange(new byte[lengthPrefix.Bytes - 1].Prepend((byte)1));
                }
                AddFields(to, field.ParameterType, field.IsDefined(typeof(HundredthsAttribute)));
            }
        }
    }

    private T Pick<T>(T[] from) => from[_random.Next(from.Length)];
}
