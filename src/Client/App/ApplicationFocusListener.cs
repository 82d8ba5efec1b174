namespace Client.App;

/// <summary>Notifies the scripts when the game's window loses or regains the focus.</summary>
public sealed class ApplicationFocusListener : ScriptBehaviour
{
    /// <summary>A suffix of the event names, for scenes that need events of their own.</summary>
    public string eventParam = "";

    protected override void OnApplicationFocus(bool focused) => Base.Events.ins.FireLua("ui",
        (focused ? "Application_EnterForeGround" : "Application_EnterBackGround") + (eventParam.Length > 0 ? "_" + eventParam : ""));
}
