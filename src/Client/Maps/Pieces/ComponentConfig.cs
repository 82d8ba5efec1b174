namespace Client.Maps;

/// <summary>A piece that players can build maps with.</summary>
public sealed class ComponentConfig : IConfigItem
{
    public int id;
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
    public int finger_allow;

    /// <summary>Not 0: the palette never shows it.</summary>
    public int GM_only;

    /// <summary>It fills the whole view.</summary>
    public bool IsBackdrop => group_id == 2;

    public int GetKey() => id;

    public void SetKey(int key) => id = key;

    public void CreateByLuaTable(ConfigCells table)
    {
        name = table.Text(nameof(name));
        brief = table.Text(nameof(brief));
        theme_id = table.Text(nameof(theme_id));
        group_id = table.Number(nameof(group_id));
        game_mode = table.Text(nameof(game_mode));
        prefab_name = table.Text(nameof(prefab_name));
        icon = table.Text(nameof(icon));
        copy_allow = table.Number(nameof(copy_allow));
        delete_allow = table.Number(nameof(delete_allow));
        rotate_zoom_allow = table.Number(nameof(rotate_zoom_allow));
        finger_allow = table.Number(nameof(finger_allow));
        GM_only = table.Number(nameof(GM_only));
    }
}
