namespace Client.Core;

/// <summary>Has the scripts show toasts: lines that disappear after a moment.</summary>
public static class UIPopMsg
{
    public static void Show(string msg) => Base.Events.ins.FireLua("ui", "pop_msg", msg);

    /// <summary>A toast that only matters in this level or on this screen, and ends with it.</summary>
    public static void ShowHint(string msg) => Base.Events.ins.FireLua("ui", "pop_msg", msg, true);

    /// <summary>A hint about what the player has just done; it replaces earlier ones at once.</summary>
    public static void ReplaceHints(string msg) => Base.Events.ins.FireLua("ui", "pop_msg", msg, true, true);

    /// <summary>Removes hints, since there is something larger to read.</summary>
    public static void ClearHints() => Base.Events.ins.FireLua("ui", "end_hints");
}
