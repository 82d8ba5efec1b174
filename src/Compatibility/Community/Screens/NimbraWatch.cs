/*
 * Polls the window size and reports changes to a Lua callback. Nothing is checked until
 * WatchScreen records the starting size; from then on Update compares sizes once per interval.
 */
namespace Client.Community;

/// <summary>Notifies a plug-in when the size of the window changes.</summary>
public sealed class NimbraWatch : ScriptBehaviour
{
    private (int Width, int Height) _size;
    private bool _isWatching;
    private double _nextCheckTime;

    /// <summary>Seconds between two checks.</summary>
    public int IntervalTime { get; set; } = 1;

    /// <summary>Called with the new width and height.</summary>
    public LuaCallback? OnScreenChangedLuaCallback { get; set; } = new();

    public LuaCallback? OnDestroyLuaCallback { get; set; } = new();

    /// <summary>
    /// Further calls change nothing, so they can't replace the recorded size and hide a change.
    /// </summary>
    public void WatchScreen()
    {
        if (!_isWatching)
        {
            (_isWatching, _size, _nextCheckTime) = (true, (Screen.width, Screen.height), Time.time + IntervalTime);
        }
    }

    protected override void Update()
    {
        if (!_isWatching || Time.time < _nextCheckTime)
        {
            return;
        }
        // Counted from now, so a long frame leads to one check, not several.
        _nextCheckTime = Time.time + IntervalTime;
        if (_size != (Screen.width, Screen.height))
        {
            _size = (Screen.width, Screen.height);
            OnScreenChangedLuaCallback?.Call(_size.Width, _size.Height);
        }
    }

    /// <summary>
    /// Called even if WatchScreen never was.
    /// </summary>
    protected override void OnDestroy() => OnDestroyLuaCallback?.Call();
}
