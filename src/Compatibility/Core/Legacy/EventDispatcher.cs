using System.Collections.Concurrent;

namespace Client.Core.Legacy;

/// <summary>Raises named and numbered events for each <see cref="RoObject"/> that listens, and runs callbacks of other threads on the main thread.</summary>
public sealed class EventDispatcher : RoObject
{
    private static EventDispatcher? s_ins;

    private readonly Listeners<string> _named = new(static (listener, type, data) => listener.OnEvent(type, data));
    private readonly Listeners<int> _numbered = new(static (listener, type, data) => listener.OnEvent(type, data));
    private readonly ConcurrentQueue<VoidFuncVoid> _calls = [];

    /// <summary>The global dispatcher. In a scene, the <see cref="EventSystem"/> of this namespace updates it.</summary>
    public static EventDispatcher ins => GetInstance();

    public string name { get; private init; } = "Global";

    public static EventDispatcher GetInstance() => s_ins ?? Interlocked.CompareExchange(ref s_ins, new EventDispatcher(), null) ?? s_ins;

    public static new EventDispatcher Create(string name) => new() { name = name };

    public static void DestroyInstance()
    {
        s_ins?.Dispose();
        s_ins?.Clear();
        s_ins = null;
    }

    public void Clear()
    {
        _named.Clear();
        _numbered.Clear();
    }

    public void AddEventListener(RoObject target, string type) => _named.Add(target, type, false);

    public void AddEventListener(RoObject target, int type) => _numbered.Add(target, ValidateType(type), false);

    public void AddEventListenerOnce(RoObject target, string type) => _named.Add(target, type, true);

    public void AddEventListenerOnce(RoObject target, int type) => _numbered.Add(target, ValidateType(type), true);

    /// <summary>Doesn't remove listeners that wait for a single event.</summary>
    public void RemoveEventListener(RoObject target, string type) => _named.Remove(target, type);

    public void RemoveEventListener(RoObject target, int type) => _numbered.Remove(target, ValidateType(type));

    public void PostEvent(string type, object? userdata) => _named.Post(type, userdata, false);

    public void PostEvent(int type, object? userdata) => _numbered.Post(ValidateType(type), userdata, false);

    /// <summary>Calls only the listeners that wait for a single event of this type, and removes them.</summary>
    public void PostEventOnce(string type, object? userdata) => _named.Post(type, userdata, true);

    public void PostEventOnce(int type, object? userdata) => _numbered.Post(ValidateType(type), userdata, true);

    /// <summary>May be called on any thread. One callback is run in each frame.</summary>
    public void AddFuncToMainThread(VoidFuncVoid callback) => _calls.Enqueue(callback);

    public void ProcessOtherThreadFunc()
    {
        try
        {
            if (_calls.TryDequeue(out var call))
            {
                call();
            }
        }
        catch (Exception e)
        {
            Debug.LogException(e);
        }
    }

    public override void Update()
    {
        ProcessOtherThreadFunc();
        TimerQueue.ins.Tick();
    }

    public override void OnDispose()
    {
        if (this == s_ins)
        {
            TimerQueue.ins.Clear();
            TimerQueue.DestroyInstance();
        }
    }

    private static int ValidateType(int type) =>
        type >= 0 && type < Events.MAX_EVENT_LENGTH ? type : throw new ArgumentOutOfRangeException(nameof(type));

    private sealed class Listeners<T>(Action<RoObject, T, object?> notify) where T : notnull
    {
        private readonly Dictionary<(T, bool IsOnce), List<RoObject>> _lists = [];

        public void Clear() => _lists.Clear();

        public void Add(RoObject listener, T type, bool isOnce)
        {
            if (!_lists.TryGetValue((type, isOnce), out var list))
            {
                _lists[(type, isOnce)] = list = [];
            }
            list.Add(listener);
        }

        public void Remove(RoObject listener, T type) => _lists.GetValueOrDefault((type, false))?.Remove(listener);

        public void Post(T type, object? data, bool isOnce)
        {
            if (!_lists.TryGetValue((type, isOnce), out var list))
            {
                return;
            }
            // By index, since listeners may be added and removed meanwhile.
            for (var i = 0; i < list.Count; i++)
            {
                notify(list[i], type, data);
            }
            if (isOnce)
            {
                _lists.Remove((type, true));
            }
        }
    }
}
