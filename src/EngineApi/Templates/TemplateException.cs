namespace EngineApi;

/// <summary>What is wrong in a template file, and in which line.</summary>
public sealed class TemplateException(int line, string problem) : Exception($"line {line}: {problem}")
{
    public int line { get; } = line;
}

/// <summary>A template holds what strangers may not have.</summary>
public sealed class ForbiddenInTemplateException(int line, string what) : Exception($"line {line}: a template from elsewhere can't hold {what}");
