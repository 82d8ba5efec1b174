namespace Client.Community;

/// <summary>Loads files that a build contains for plug-ins. This build contains none: plug-ins bring their own.</summary>
public sealed class AssetHelper
{
    public static Object? LoadObject(string? path) => null;

    public static GameObject? LoadGameObject(string? path) => null;

    public static Sprite? LoadSprite(string? path) => null;

    public static Object? LoadText(string? path) => null;

    public static Object? LoadAsset(string? path, Type? type) => null;
}
