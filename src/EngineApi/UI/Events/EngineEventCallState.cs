namespace EngineApi.Events;

/// <summary>When a stored listener is called. The game always runs, so all but <see cref="Off"/> mean "yes".</summary>
public enum EngineEventCallState
{
    Off = 0,
    EditorAndRuntime = 1,
    RuntimeOnly = 2,
}
