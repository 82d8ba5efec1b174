namespace Client.MapEditor;

/// <summary>One with whatever its template puts on it.</summary>
public sealed class UIPanelProperty : OlderSheet;

/// <summary>One with whatever its template puts on it.</summary>
public sealed class UIPanelProperty3 : OlderSheet;
