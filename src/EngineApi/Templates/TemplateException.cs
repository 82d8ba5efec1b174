namespace EngineApi;

/// <summary>What is wrong in a template file, and in which line.</summary>
public sealed class TemplateException(int line, string problem) : Exception($"line {line}: {problem}")
{
    public int line { get; } = line;
}
