namespace Client.Core;

/// <summary>Asks the scripts for a toast: a line that shows for a moment.</summary>
public static class UIPopMsg
{
    public static void Show(string msg) => Base.Events.ins.FireLua("ui", "pop_msg", msg);

    /// <summary>One that only means something in this level or on this screen, and ends with it.</summary>
    public static void Hint(string msg) => Base.Events.ins.FireLua("ui", "pop_msg", msg, true);

    /// <summary>One about what the player has just done: hints about what came before it make way at once.</summary>
    public static void HintNow(string msg) => Base.Events.ins.FireLua("ui", "pop_msg", msg, true, true);

    /// <summary>Something larger is to be read now.</summary>
    public static void EndHints() => Base.Events.ins.FireLua("ui", "end_hints");
}
