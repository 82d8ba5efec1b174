namespace Client.Ui;

/// <summary>Marks the spinner that is shown while waiting for the network.</summary>
public sealed class UIPanelNetLoading : ScriptBehaviour;
