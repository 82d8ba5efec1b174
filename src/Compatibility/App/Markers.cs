namespace Client.App;

// Foreign scenes may contain these components, which do nothing.

public sealed class GameSelector : ScriptBehaviour;

public sealed class GameSelectorTicker : ScriptBehaviour;

public sealed class GameTicker : ScriptBehaviour;

public sealed class UIKTPlay : ScriptBehaviour;

public sealed class UMengLevelInspeator : ScriptBehaviour;
