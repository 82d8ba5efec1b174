namespace EngineApi;

/// <summary>The moments of a frame in which resumable tasks go on.</summary>
internal enum TaskPhase
{
    Frame,
    FixedStep,
    EndOfFrame,
}
