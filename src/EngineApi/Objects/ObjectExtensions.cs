namespace EngineApi;

public static class ObjectExtensions
{
    /// <summary>
    /// The object itself, or null once it is destroyed. With it, the language's own null checks work like <c>==</c>:
    /// <c>target.Alive()?.Wake()</c>, <c>target.Alive() is { } found</c>.
    /// </summary>
    public static T? Alive<T>(this T? stored) where T : Object => stored is null || stored.isDestroyed ? null : stored;
}
