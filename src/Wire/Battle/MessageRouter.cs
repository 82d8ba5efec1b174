namespace Wire;

public enum RouteResult
{
    Handled,

    /// <summary>Nobody has asked for this kind.</summary>
    Unknown,

    /// <summary>Fields were missing or no numbers; nobody has seen it.</summary>
    Broken,
}

/// <summary>Hands each message to the feature that has asked for its kind.</summary>
/// <typeparam name="TFrom">Whom a message comes from.</typeparam>
/// <param name="hasAll">Whether other kinds are somebody's mistake, of which the log should know.</param>
public class MessageRouter<TFrom>(bool hasAll = false)
{
    private const int CustomKinds = 256;
    private const int LogicKinds = 2 * 256;

    private readonly Func<TFrom, MsgStream, bool>?[] _handlers = new Func<TFrom, MsgStream, bool>?[LogicKinds + 16];

    /// <summary>The last one stands for all numbers that no kind has.</summary>
    private readonly bool[] _isTold = new bool[LogicKinds + 16 + 1];

    public void On<T>(Action<TFrom, T> handler) => Add(BattleMessage.HeaderOf<T>(), (from, stream) =>
    {
        var isWhole = BattleMessage.TryUnpack<T>(stream, out var message);
        if (isWhole)
        {
            handler(from, message);
        }
        return isWhole;
    });

    /// <summary>For messages that others fill, like scripts: the handler reads the fields itself while it runs.</summary>
    public void OnRaw(MessageAttribute kind, Action<TFrom, MsgStream> handler) => Add(kind, (from, stream) =>
    {
        handler(from, stream);
        return !stream.IsBroken;
    });

    /// <summary>The message stays the caller's.</summary>
    public RouteResult Route(TFrom from, MsgStream message)
    {
        var kind = (int)message.Type;
        if (message.IsCustomCmd)
        {
            kind = message.CustomType == CustomMsgType._game_logic_root_ ? LogicKinds + (ushort)message.Short : CustomKinds + message.mcType;
        }
        if ((uint)kind < (uint)_handlers.Length && _handlers[kind] is { } handler)
        {
            return handler(from, message) ? RouteResult.Handled : RouteResult.Broken;
        }
        if (hasAll)
        {
            TellOnce(kind);
        }
        return RouteResult.Unknown;
    }

    private void TellOnce(int kind)
    {
        ref var isTold = ref _isTold[Math.Min(kind, _handlers.Length)];
        if (!isTold)
        {
            isTold = true;
            Enum name = kind >= LogicKinds ? (MsgTypeGameLogic)(kind - LogicKinds) : kind >= CustomKinds ? (CustomMsgType)(kind - CustomKinds) : (MsgType)kind;
            WireLog.Info($"Nobody takes messages of the kind {name}");
        }
    }

    private void Add(MessageAttribute kind, Func<TFrom, MsgStream, bool> handler)
    {
        var index = kind.Logic != MsgTypeGameLogic._invalid_ ? LogicKinds + (int)kind.Logic
            : kind.Type == MsgType.CUSTOM_CMD ? CustomKinds + (int)kind.Custom
            : (int)kind.Type;
        _handlers[index] = handler;
    }
}
