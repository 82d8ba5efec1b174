namespace Client.MapEditor;

/// <summary>A key that leafs through the themes.</summary>
public sealed class UIChangeThemeIndex : ScriptBehaviour
{
    /// <summary>So many themes on; below 0 back.</summary>
    public int changeValue;

    public void OnClick() => UISelectTheme.ins?.ChangeSelectTheme(changeValue);
}
