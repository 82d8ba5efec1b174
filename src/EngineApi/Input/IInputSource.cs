namespace EngineApi;

/// <summary>A source of input, such as a window's devices or a text file with events.</summary>
public interface IInputSource
{
    /// <summary>Passes everything that has happened since the last frame to the module.</summary>
    void Read(InputModule input);
}
