namespace Client.Core;

/// <summary>Makes the device vibrate, if it can.</summary>
public static class Vibration
{
    /// <summary>Set by platforms that have a motor; computers have none.</summary>
    public static Action? Motor { get; set; }

    /// <summary>One short vibration.</summary>
    public static void Light() => Motor?.Invoke();
}
