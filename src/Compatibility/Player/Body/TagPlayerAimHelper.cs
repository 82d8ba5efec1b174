namespace Client.Player;

public sealed class TagPlayerAimHelper : ScriptBehaviour;
