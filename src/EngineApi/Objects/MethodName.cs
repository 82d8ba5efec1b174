using System.Reflection;

namespace EngineApi;

/// <summary>A method to be called by its name, now or later. The name knows who has given it: strangers reach what they could call themselves.</summary>
public readonly record struct MethodName(string text)
{
    internal Stranger? givenBy { get; private init; }

    public static implicit operator MethodName(string text) => new(text);

    /// <summary>As a script gives it.</summary>
    internal static MethodName FromScript(string text) => new(text) { givenBy = Object.scriptsAtWork.stranger };

    internal bool MayCall(Object receiver, MethodInfo method) => givenBy?.MayCall(receiver, method) != false;

    /// <summary>Makes the call in the name of whoever has asked for it.</summary>
    internal object? Do(Func<object?> call) => givenBy is null ? call() : givenBy.Do(call);

    public override string ToString() => text;
}
