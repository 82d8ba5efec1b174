namespace EngineApi;

/// <summary>Something that gives input: a window's devices, a recorded script.</summary>
public interface IInputSource
{
    /// <summary>Tells the module what has happened since the last frame.</summary>
    void Read(InputModule input);
}
