using System.Reflection;

namespace EngineApi;

/// <summary>
/// The name of a method to call, now or later, and the sandbox of the script that passed it: a name from a plug-in only calls methods that the plug-in
/// may call itself.
/// </summary>
public readonly record struct MethodName(string text)
{
    internal ScriptSandbox? scriptSandbox { get; private init; }

    public static implicit operator MethodName(string text) => new(text);

    /// <summary>For names from scripts and templates.</summary>
    internal static MethodName FromScript(string text) => new(text) { scriptSandbox = Object.scriptContext.sandbox };

    internal bool MayCall(Object receiver, MethodInfo method) => scriptSandbox?.MayCall(receiver, method) != false;

    /// <summary>Makes the call on behalf of the script that passed the name.</summary>
    internal object? RunInSandbox(Func<object?> call) => scriptSandbox is null ? call() : scriptSandbox.Run(call);

    public override string ToString() => text;
}
