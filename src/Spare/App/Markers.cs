namespace Client.App;

// Scenes carry them; they do nothing.

public sealed class GameSelector : ScriptBehaviour;

public sealed class GameSelectorTicker : ScriptBehaviour;

public sealed class GameTicker : ScriptBehaviour;
