namespace Client.Core.Legacy;

/// <summary>The arguments of an <see cref="EventLib"/>.</summary>
public sealed class EventArgs(object?[]? args)
{
    public object?[]? args { get; } = args;
}

/// <summary>A list of handlers that are called together.</summary>
public sealed class EventLib
{
    private const int MaxArguments = 4;

    private readonly List<Action<EventArgs>> _handlers = [];

    /// <summary>A handler that is listed already isn't added again.</summary>
    public void AddListener(Action<EventArgs> handler)
    {
        if (!_handlers.Contains(handler))
        {
            _handlers.Add(handler);
        }
    }

    public void Add(Action<EventArgs> handler) => AddListener(handler);

    public void Remove(Action<EventArgs> handler) => _handlers.Remove(handler);

    public void RemoveAll() => _handlers.Clear();

    public void Release() => RemoveAll();

    public void Fire(params object?[]? args)
    {
        if (args?.Length > MaxArguments)
        {
            // "Fire doesn't support more than 4 arguments yet; EventLib would have to be changed."
            Debug.LogError("Fire目前不支持超过4个参数，需要在EventLib中调整");
            return;
        }
        var eventArgs = new EventArgs(args);
        for (var i = 0; i < _handlers.Count; i++)
        {
            _handlers[i](eventArgs);
        }
    }
}
