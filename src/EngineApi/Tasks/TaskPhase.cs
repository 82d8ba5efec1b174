namespace EngineApi;

/// <summary>The phases of a frame in which coroutines are resumed.</summary>
internal enum TaskPhase
{
    Frame,
    FixedStep,
    EndOfFrame,
}
