namespace Client.Player;

/// <summary>A fire button. It remembers how long it was held until an attack has used that up.</summary>
public sealed class Trigger
{
    /// <summary>How long a press counts as held at first, so that even the shortest tap has an effect.</summary>
    private const float TapSeconds = 0.001f;

    /// <summary>Seconds for which a click waits until the weapon is ready. Fists and automatic weapons don't wait.</summary>
    private const float BufferSeconds = 0.12f;

    private float _sinceRelease;

    public bool IsDown { get; private set; }

    /// <summary>Seconds for which the button is held, or was held before its release. An attack resets it to 0, except with automatic weapons.</summary>
    public float HeldTime { get; private set; }

    /// <summary>True if the button was released only a moment ago.</summary>
    internal bool WasJustReleased => _sinceRelease < BufferSeconds;

    public void Press(float heldSeconds = TapSeconds)
    {
        IsDown = true;
        HeldTime = heldSeconds;
    }

    public void Release() => (IsDown, _sinceRelease) = (false, 0);

    /// <summary>Releases the button without an attack.</summary>
    public void Cancel()
    {
        IsDown = false;
        HeldTime = 0;
    }

    public void ResetHeldTime() => HeldTime = 0;

    /// <summary>Forgets a tap that has had no effect yet. A button that is still held keeps its time.</summary>
    internal void ClearTap() => HeldTime = IsDown ? HeldTime : 0;

    public void Run(float dt)
    {
        _sinceRelease += dt;
        if (IsDown)
        {
            HeldTime += dt;
        }
    }
}
