/*
 * Becomes the one live script host when constructed and leaves none when disposed, so hold it with
 * a using declaration and don't nest two: the outer one isn't restored.
 */
using Client.Core;

namespace Client.Tests.Core;

/// <summary>Replaces the scripts while it exists. Records events, and calls of functions that return nothing.</summary>
internal sealed class FakeScriptHost : IScriptHost, IDisposable
{
    public FakeScriptHost() => IScriptHost.Live = this;

    public List<string> Calls { get; } = [];

    public void EventsFire(string ns, string name, params object?[] args) => Record($"{ns}.{name}", args);

    public void CallGlobalFunction(string name, params object?[] args) => Record(name, args);

    public bool CallBoolFunction(string name) => false;

    /// <summary>
    /// Returns both arguments joined, so that a test can see what was passed.
    /// </summary>
    public string? CallTextFunction(string path, string argument) => path + "/" + argument;

    public void CollectGarbage()
    {
    }

    public void Dispose() => IScriptHost.Live = null;

    /// <summary>
    /// For example "ui.wait(1,x)"; a null argument leaves its place empty.
    /// </summary>
    private void Record(string call, object?[] args) => Calls.Add($"{call}({string.Join(',', args)})");
}
