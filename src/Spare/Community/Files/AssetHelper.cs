namespace Client.Community;

/// <summary>Builds that carry files for plug-ins find them here. This one has none, and plug-ins bring their own.</summary>
public sealed class AssetHelper
{
    public static Object? LoadObject(string? path) => null;

    public static GameObject? LoadGameObject(string? path) => null;

    public static Sprite? LoadSprite(string? path) => null;

    public static Object? LoadText(string? path) => null;

    public static Object? LoadAsset(string? path, Type? type) => null;
}
