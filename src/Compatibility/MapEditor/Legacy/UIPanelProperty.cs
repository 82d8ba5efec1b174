namespace Client.MapEditor;

/// <summary>A panel whose content comes from its template.</summary>
public sealed class UIPanelProperty : LegacyPanel;

/// <summary>A panel whose content comes from its template.</summary>
public sealed class UIPanelProperty3 : LegacyPanel;
