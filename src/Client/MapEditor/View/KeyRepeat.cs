/*
 * Tells a caller that polls in each frame when a key press counts, tracking only the key pressed
 * last.
 */
namespace Client.MapEditor;

/// <summary>Repeats a key that is held, after a moment.</summary>
internal sealed class KeyRepeat
{
    private const float Delay = 0.4f;
    private const float RepeatInterval = 0.07f;

    private KeyCode _held;
    private double _next;

    public bool IsDue(KeyCode key)
    {
        if (Input.GetKeyDown(key))
        {
            (_held, _next) = (key, Time.unscaledTime + Delay);
            return true;
        }
        if (_held != key || !Input.GetKey(key) || Time.unscaledTime < _next)
        {
            return false;
        }
        // Counts from now, so a slow frame yields one repeat, not several to catch up.
        _next = Time.unscaledTime + RepeatInterval;
        return true;
    }
}
