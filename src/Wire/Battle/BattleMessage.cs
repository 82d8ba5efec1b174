using System.Reflection;
using System.Runtime.CompilerServices;

namespace Wire;

/// <summary>Turns message records into bytes and back.</summary>
public static class BattleMessage
{
    private const int HeaderLength = 2;

    /// <summary>By message type: properties that are needed before a message is parsed.</summary>
    private static readonly Lazy<(int SubjectIdLength, bool CountsLessForRateLimit)[]> s_traits = new(static () =>
    {
        var traits = Enumerable.Repeat((SubjectIdLength: -1, CountsLessForRateLimit: false), byte.MaxValue + 1).ToArray();
        foreach (var attribute in RecordTypes.Select(static type => type.GetCustomAttribute<MessageAttribute>()!))
        {
            ref var trait = ref traits[(int)attribute.Type];
            trait = (Math.Max(trait.SubjectIdLength, attribute.SubjectIdLength), trait.CountsLessForRateLimit || attribute.CountsLessForRateLimit);
        }
        return traits;
    });

    private static IEnumerable<Type> RecordTypes => typeof(BattleMessage).Assembly.GetTypes().Where(static type => type.IsDefined(typeof(MessageAttribute)));

    /// <summary>Creates a message for the caller to send.</summary>
    public static MsgStream Pack<T>(in T message)
    {
        var header = Header<T>.Value;
        var stream = header.Logic == MsgTypeGameLogic._invalid_ ? MsgStream.Create(header.Type, header.Custom) : MsgStream.Create(header.Logic);
        Layout<T>.Write(stream, message);
        return stream;
    }

    /// <summary>Reads the fields behind the header; false if they contain values that no valid client writes.</summary>
    public static bool TryUnpack<T>(MsgStream stream, out T message)
    {
        message = Layout<T>.Read(stream);
        return !stream.IsBroken;
    }

    /// <summary>Compiles the layouts of all messages, so that the first message of each kind isn't delayed. Call it on a background thread.</summary>
    public static void CompileLayouts()
    {
        foreach (var type in RecordTypes)
        {
            RuntimeHelpers.RunClassConstructor(typeof(Layout<>).MakeGenericType(type).TypeHandle);
            RuntimeHelpers.RunClassConstructor(typeof(Header<>).MakeGenericType(type).TypeHandle);
        }
    }

    /// <summary>The object whose state the message describes; null for messages that don't replace earlier ones.</summary>
    public static (MsgType Kind, long Subject)? GetSubject(MsgStream message)
    {
        var length = s_traits.Value[(byte)message.Type].SubjectIdLength;
        if (length < 0 || message.Bytes.Length < HeaderLength + length)
        {
            return null;
        }
        Span<byte> subject = stackalloc byte[sizeof(long)];
        message.Bytes.Slice(HeaderLength, length).CopyTo(subject);
        return (message.Type, BitConverter.ToInt64(subject));
    }

    /// <summary>See <see cref="MessageAttribute.CountsLessForRateLimit"/>.</summary>
    public static bool CountsLessForRateLimit(ReadOnlySpan<byte> message) => message.Length > 1 && s_traits.Value[message[1]].CountsLessForRateLimit;

    /// <summary>Whether it describes a fighter's position and actions. Except for test datagrams, only such messages are accepted as datagrams.</summary>
    public static bool IsFighterStatus(ReadOnlySpan<byte> message) =>
        message is [_, (byte)MsgType.GAME_AI_PLAYER_STATUS, ..] or [_, (byte)MsgType.CUSTOM_CMD, (byte)CustomMsgType.player_status, ..];

    public static bool IsUnreliable<T>() => Header<T>.Value.Unreliable;

    internal static MessageAttribute GetHeader<T>() => Header<T>.Value;

    private static class Header<T>
    {
        public static readonly MessageAttribute Value =
            typeof(T).GetCustomAttribute<MessageAttribute>() ?? throw new ArgumentException($"{typeof(T)} has no [Message] attribute.");
    }
}
