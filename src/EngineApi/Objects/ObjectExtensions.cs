namespace EngineApi;

public static class ObjectExtensions
{
    /// <summary>
    /// The object itself, or null once it is destroyed. It lets the language's own tests for null see what <c>==</c> sees:
    /// <c>target.Alive()?.Wake()</c>, <c>target.Alive() is { } found</c>.
    /// </summary>
    public static T? Alive<T>(this T? stored) where T : Object => stored is null || stored.isDestroyed ? null : stored;
}
