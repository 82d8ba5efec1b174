namespace Client.Ui;

/// <summary>Marks what turns while the network is waited for.</summary>
public sealed class UIPanelNetLoading : ScriptBehaviour;
