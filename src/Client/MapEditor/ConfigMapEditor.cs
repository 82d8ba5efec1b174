using Client.Data;

namespace Client.MapEditor;

public sealed class ConfigMapEditor : ConfigBase
{
    /// <summary>Seconds between two backups of the map that is being built.</summary>
    public float AutoSaveInterval = 10;
}

/// <summary>The themes that a new map can have, in the order in which players see them.</summary>
public sealed class ConfigMapEditorThemeRoot : ConfigBase
{
    public List<int> themes_ids = [];
}
