namespace Client.App;

// Scenes contain these components; they do nothing.

public sealed class GameSelector : ScriptBehaviour;

public sealed class GameSelectorTicker : ScriptBehaviour;

public sealed class GameTicker : ScriptBehaviour;

public sealed class UIKTPlay : ScriptBehaviour;

public sealed class UMengLevelInspeator : ScriptBehaviour;
