/*
 * Declares empty component types, so that whatever refers to them by name finds a class.
 */
namespace Client.App;

// Scenes carry them; they do nothing.

public sealed class GameSelector : ScriptBehaviour;

public sealed class GameSelectorTicker : ScriptBehaviour;

public sealed class GameTicker : ScriptBehaviour;

public sealed class UIKTPlay : ScriptBehaviour;

public sealed class UMengLevelInspeator : ScriptBehaviour;
