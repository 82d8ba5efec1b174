
namespace Client.Ui;

/// <summary>The settings: all that they do is in their script.</summary>
public sealed class UIPanelSettings : UILuaPanel;

/// <summary>Marks what turns while the network is waited for.</summary>
[Spare]
public sealed class UIPanelNetLoading : ScriptBehaviour;
