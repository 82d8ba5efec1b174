namespace Client.MapEditor;

/// <summary>A button that goes to another theme.</summary>
public sealed class UIChangeThemeIndex : ScriptBehaviour
{
    /// <summary>How many themes to go forward; negative to go back.</summary>
    public int changeValue;

    public void OnClick() => UISelectTheme.ins?.ChangeSelectTheme(changeValue);
}
