namespace Wire;

/// <summary>
/// Makes a record a battle message, with its parameters as fields in their order. If a message has one layout on its way to the server and another on its
/// way back, there is a record for each.
/// </summary>
[AttributeUsage(AttributeTargets.Struct | AttributeTargets.Class)]
public sealed class MessageAttribute : Attribute
{
    public MessageAttribute(MsgType type) => Type = type;

    public MessageAttribute(CustomMsgType custom) => (Type, Custom) = (MsgType.CUSTOM_CMD, custom);

    public MessageAttribute(MsgTypeGameLogic logic) => (Type, Custom, Logic) = (MsgType.CUSTOM_CMD, CustomMsgType._game_logic_root_, logic);

    public MsgType Type { get; }

    public CustomMsgType Custom { get; } = CustomMsgType.none;

    public MsgTypeGameLogic Logic { get; }

    /// <summary>Only the newest message of this type counts, so messages may be sent as datagrams and get lost.</summary>
    public bool Unreliable { get; init; }

    /// <summary>
    /// For messages about the current state of an object, each of which replaces the earlier ones: how many bytes at the beginning identify the object. -1
    /// for all others: clients apply each one that arrives.
    /// </summary>
    public int SubjectIdLength { get; init; } = -1;

    /// <summary>
    /// Short and quickly handled, so it counts less for the rate limit: a level with hundreds of cannons and snapping jaws sends a thousand in a second.
    /// </summary>
    public bool CountsLessForRateLimit { get; init; }
}

/// <summary>A number or vector that is sent in hundredths, as 16-bit integers.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class HundredthsAttribute : Attribute;

/// <summary>How many bytes the count before a list takes. A list without this attribute fills the rest of the message.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class LengthPrefixAttribute(int bytes) : Attribute
{
    public int Bytes => bytes;
}

/// <summary>A field at the end of a message that some clients don't know. If it is missing, it has its default value.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class OptionalFieldAttribute : Attribute;

/// <summary>For messages that write and read their own fields.</summary>
public interface IMessageBody<T>
{
    void Write(MsgStream to);

    static abstract T Read(MsgStream from);
}
