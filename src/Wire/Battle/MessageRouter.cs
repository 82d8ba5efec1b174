namespace Wire;

public enum RouteResult
{
    Handled,

    /// <summary>There is no handler for this kind.</summary>
    Unknown,

    /// <summary>Fields were missing or invalid. Only a handler that reads the fields itself was called.</summary>
    Broken,
}

/// <summary>Passes each message to the handler of its kind.</summary>
/// <typeparam name="TFrom">What handlers get besides the message, such as its sender.</typeparam>
/// <param name="reportsUnhandled">Whether to log kinds without a handler, each once.</param>
public class MessageRouter<TFrom>(bool reportsUnhandled = false)
{
    // Where the custom messages and those of the game logic begin in the table of handlers.
    private const int FirstCustomKind = 256;
    private const int FirstLogicKind = 2 * 256;

    private readonly Func<TFrom, MsgStream, bool>?[] _handlers = new Func<TFrom, MsgStream, bool>?[FirstLogicKind + 16];

    /// <summary>Whether a kind was already logged. The last element stands for all unknown numbers.</summary>
    private readonly bool[] _isReported = new bool[FirstLogicKind + 16 + 1];

    public void On<T>(Action<TFrom, T> handler) => Add(BattleMessage.GetHeader<T>(), (from, stream) =>
    {
        var isValid = BattleMessage.TryUnpack<T>(stream, out var message);
        if (isValid)
        {
            handler(from, message);
        }
        return isValid;
    });

    /// <summary>For messages with variable content, like those of scripts: the handler reads the fields itself.</summary>
    public void OnRaw(MessageAttribute kind, Action<TFrom, MsgStream> handler) => Add(kind, (from, stream) =>
    {
        handler(from, stream);
        return !stream.IsBroken;
    });

    /// <summary>The caller still owns the message.</summary>
    public RouteResult Route(TFrom from, MsgStream message)
    {
        var kind = (int)message.Type;
        if (message.IsCustomCmd)
        {
            kind = message.CustomType == CustomMsgType._game_logic_root_ ? FirstLogicKind + (ushort)message.Short : FirstCustomKind + message.mcType;
        }
        if ((uint)kind < (uint)_handlers.Length && _handlers[kind] is { } handler)
        {
            return handler(from, message) ? RouteResult.Handled : RouteResult.Broken;
        }
        if (reportsUnhandled)
        {
            ReportOnce(kind);
        }
        return RouteResult.Unknown;
    }

    private void ReportOnce(int kind)
    {
        ref var isReported = ref _isReported[Math.Min(kind, _handlers.Length)];
        if (!isReported)
        {
            isReported = true;
            Enum name = kind >= FirstLogicKind ? (MsgTypeGameLogic)(kind - FirstLogicKind)
                : kind >= FirstCustomKind ? (CustomMsgType)(kind - FirstCustomKind)
                : (MsgType)kind;
            WireLog.Info($"No handler for message type {name}");
        }
    }

    private void Add(MessageAttribute kind, Func<TFrom, MsgStream, bool> handler)
    {
        var index = kind.Logic != MsgTypeGameLogic._invalid_ ? FirstLogicKind + (int)kind.Logic
            : kind.Type == MsgType.CUSTOM_CMD ? FirstCustomKind + (int)kind.Custom
            : (int)kind.Type;
        _handlers[index] = handler;
    }
}
