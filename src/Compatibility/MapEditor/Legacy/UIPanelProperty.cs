namespace Client.MapEditor;

/// <summary>A sheet whose content comes from its template.</summary>
public sealed class UIPanelProperty : LegacyPanel;

/// <summary>A sheet whose content comes from its template.</summary>
public sealed class UIPanelProperty3 : LegacyPanel;
