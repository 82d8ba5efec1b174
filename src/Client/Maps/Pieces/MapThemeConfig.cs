namespace Client.Maps;

/// <summary>A visual theme for maps.</summary>
public sealed class MapThemeConfig : ConfigRow
{
    public string name = "";
    public string brief = "";

    /// <summary>1 if the background has an effect of its own instead of fading in and out.</summary>
    public int bg_effect;

    /// <summary>The weapons that the editor offers, separated by commas, or "all".</summary>
    public string weapon_id = "";

    /// <summary>A column that the game doesn't use.</summary>
    public string GMweapon_id = "";
}
