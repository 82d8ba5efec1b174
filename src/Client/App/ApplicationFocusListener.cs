namespace Client.App;

/// <summary>Tells the scripts when the game's window loses the focus, and when it is back.</summary>
public sealed class ApplicationFocusListener : ScriptBehaviour
{
    /// <summary>A suffix of the events' names, for scenes that want some of their own.</summary>
    public string eventParam = "";

    protected override void OnApplicationFocus(bool focused) => Base.Events.ins.FireLua("ui",
        (focused ? "Application_EnterForeGround" : "Application_EnterBackGround") + (eventParam.Length > 0 ? "_" + eventParam : ""));
}
