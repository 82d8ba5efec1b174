namespace Client.Player;

/// <summary>Marks an object that helps to aim a fighter's attacks.</summary>
public sealed class TagPlayerAimHelper : ScriptBehaviour;
