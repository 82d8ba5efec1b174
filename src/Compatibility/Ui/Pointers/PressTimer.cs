namespace Client.Ui;

/// <summary>Measures how long something has been pressed, in game time: it stops while the game is paused.</summary>
internal struct PressTimer
{
    private double _start;

    public bool IsDown { get; private set; }

    /// <summary>True from the moment when a press becomes a long one until the next press.</summary>
    public bool IsLongPress { get; private set; }

    public void Press() => (_start, IsDown, IsLongPress) = (Time.time, true, false);

    public void Release() => IsDown = false;

    /// <summary>True in the one frame in which the press becomes a long one.</summary>
    public bool UpdateLongPress(float threshold) => IsDown && !IsLongPress && Time.time - _start >= threshold && (IsLongPress = true);

    /// <summary>True once in each interval during a long press.</summary>
    public bool IsRepeatDue(float interval)
    {
        if (!IsDown || !IsLongPress || Time.time - _start < interval)
        {
            return false;
        }
        _start = Time.time;
        return true;
    }
}
