namespace Wire;

/// <summary>
/// Makes a record a battle message: its fields travel in the order of its parameters. Where a message is laid out differently on its way to the
/// server and back, each way has a record of its own.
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

    /// <summary>Only the newest counts, so it goes by datagram and may get lost.</summary>
    public bool Unreliable { get; init; }

    /// <summary>
    /// For what says how something is now, so that older ones are void as soon as a newer one has come: so many bytes at the beginning tell what it is
    /// about. -1 for all else, of which each counts.
    /// </summary>
    public int SubjectBytes { get; init; } = -1;

    /// <summary>
    /// Short, and nobody has to do much for one: a level with hundreds of cannons and jaws says a thousand in a second, and that is no flood yet.
    /// </summary>
    public bool IsCheap { get; init; }
}

/// <summary>A number or vector that travels in hundredths.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class ShortAttribute : Attribute;

/// <summary>The bytes of the count before a list; a list without it fills the rest of the message.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class CountAttribute(int bytes) : Attribute
{
    public int Bytes => bytes;
}

/// <summary>A field at the end of a message that programs of others don't know. What they send has its default value there.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class AddedAttribute : Attribute;

/// <summary>What writes and reads its own fields, since they depend on each other.</summary>
public interface IMessageBody<T>
{
    void Write(MsgStream to);

    static abstract T Read(MsgStream from);
}
