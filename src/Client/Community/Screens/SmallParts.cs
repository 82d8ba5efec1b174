using EngineApi.EventSystems;

namespace Client.Community;

/// <summary>Tells when a finger comes down on it and when it leaves again.</summary>
public sealed class UpDownButton : ScriptBehaviour, IPointerDownHandler, IPointerUpHandler
{
    private Action? _down;
    private Action? _up;

    public void SetCallback(Action? down, Action? up) => (_down, _up) = (down, up);

    public void OnPointerDown(PointerEventData? eventData) => _down?.Invoke();

    public void OnPointerUp(PointerEventData? eventData) => _up?.Invoke();
}

/// <summary>Gives objects within a template names, wherever they lie.</summary>
public sealed class PrefabConfig : ScriptBehaviour
{
    public sealed class LinkData
    {
        public string key { get; set; } = "";

        public GameObject? target { get; set; }
    }

    public LinkData[] links { get; set; } = [];

    public static GameObject? GetObj(GameObject owner, string key) =>
        owner.GetComponent<PrefabConfig>()?.links.FirstOrDefault(link => link.key == key)?.target;
}

/// <summary>Marks a text of a plug-in's template that has a language; the plug-in does the rest.</summary>
public sealed class Language : ScriptBehaviour;

/// <summary>Tells a plug-in when the window has another size.</summary>
public sealed class NimbraWatch : ScriptBehaviour
{
    private (int Width, int Height) _size;
    private bool _isWatching;
    private float _next;

    /// <summary>Seconds between two looks.</summary>
    public int IntervalTime { get; set; } = 1;

    /// <summary>Gets width and height.</summary>
    public LuaCallback? OnScreenChangedLuaCallback { get; set; } = new();

    public LuaCallback? OnDestroyLuaCallback { get; set; } = new();

    public void WatchScreen()
    {
        if (!_isWatching)
        {
            (_isWatching, _size, _next) = (true, (Screen.width, Screen.height), Time.time + IntervalTime);
        }
    }

    protected override void Update()
    {
        if (!_isWatching || Time.time < _next)
        {
            return;
        }
        _next = Time.time + IntervalTime;
        if (_size != (Screen.width, Screen.height))
        {
            _size = (Screen.width, Screen.height);
            OnScreenChangedLuaCallback?.Call(_size.Width, _size.Height);
        }
    }

    protected override void OnDestroy() => OnDestroyLuaCallback?.Call();
}
