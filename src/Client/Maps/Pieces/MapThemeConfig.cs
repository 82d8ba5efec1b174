namespace Client.Maps;

/// <summary>A look that maps can have.</summary>
public sealed class MapThemeConfig : IConfigItem
{
    public int id;
    public string name = "";
    public string brief = "";

    /// <summary>1: the background has an effect of its own.</summary>
    public int bg_effect;

    /// <summary>The weapons that the editor offers, separated by commas.</summary>
    public string weapon_id = "";
    public string GMweapon_id = "";

    public int GetKey() => id;

    public void SetKey(int key) => id = key;

    public void CreateByLuaTable(ConfigCells table)
    {
        name = table.Text(nameof(name));
        brief = table.Text(nameof(brief));
        bg_effect = table.Number(nameof(bg_effect));
        weapon_id = table.Text(nameof(weapon_id));
        GMweapon_id = table.Text(nameof(GMweapon_id));
    }
}
