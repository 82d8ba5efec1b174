namespace EngineApi.Events;

/// <summary>When a stored listener is called. All values but <see cref="Off"/> mean "always", since the game is always running.</summary>
public enum EngineEventCallState
{
    Off = 0,
    EditorAndRuntime = 1,
    RuntimeOnly = 2,
}
