namespace Client;

/// <summary>
/// Neither the program nor its content uses this: it is there for scripts, maps and plug-ins of others. Whatever lacks the mark is alive;
/// <c>SpareTests</c> holds both true.
/// </summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class SpareAttribute : Attribute;
