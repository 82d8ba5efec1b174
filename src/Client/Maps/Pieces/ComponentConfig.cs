namespace Client.Maps;

/// <summary>A piece type that maps are built from, called a component in the tables.</summary>
public sealed class ComponentConfig : ConfigRow
{
    public string name = "";
    public string brief = "";

    /// <summary>The themes that offer it, separated by commas.</summary>
    public string theme_id = "";
    public int group_id;

    /// <summary>The kinds of map that offer it, separated by commas.</summary>
    public string game_mode = "";

    /// <summary>The template's name, both for the editor and for play.</summary>
    public string prefab_name = "";
    public string icon = "";
    public int copy_allow;
    public int delete_allow;
    public int rotate_zoom_allow;
    /// <summary>1 if the select tool can select it.</summary>
    public int finger_allow;

    /// <summary>If it isn't 0, the palette never shows the piece.</summary>
    public int GM_only;

    /// <summary>Whether it fills the whole width of the view.</summary>
    public bool IsBackdrop => group_id == 2;
}
