namespace Client.App;

/// <summary>Tells the scripts when the player goes to another program, and when they come back.</summary>
public sealed class ApplicationFocusListener : ScriptBehaviour
{
    /// <summary>Ends the events' names, for scenes that want some of their own.</summary>
    public string eventParam = "";

    protected override void OnApplicationFocus(bool focused) => Base.Events.ins.FireLua("ui",
        (focused ? "Application_EnterForeGround" : "Application_EnterBackGround") + (eventParam.Length > 0 ? "_" + eventParam : ""));
}
