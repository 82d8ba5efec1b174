namespace Client.Ui;

/// <summary>The settings panel. Its script does all the work.</summary>
public sealed class UIPanelSettings : UILuaPanel;
