namespace Client.Ui;

/// <summary>The settings: all that they do is in their script.</summary>
public sealed class UIPanelSettings : UILuaPanel;
