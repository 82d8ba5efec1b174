namespace EngineApi;

/// <summary>An error in a template file, with its line.</summary>
public sealed class TemplateException(int line, string problem) : Exception($"line {line}: {problem}")
{
    public int line { get; } = line;
}

/// <summary>The template of a plug-in contains something that plug-ins may not have.</summary>
public sealed class ForbiddenInTemplateException(int line, string content) : Exception($"line {line}: the template of a plug-in can't contain {content}");
