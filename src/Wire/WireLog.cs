namespace Wire;

/// <summary>Where the transport's lines go: each program that stands on it sets its own log once, at the start. Called from any thread.</summary>
public static class WireLog
{
    public static Action<string> Info { get; set; } = static _ => { };

    public static Action<string> Error { get; set; } = Console.Error.WriteLine;
}
