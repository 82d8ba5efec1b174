using Client.Core;
using Client.MapEditor;

namespace Client.Bridge;

// Small pictures of maps. What can't be asked for isn't answered; a picture that can't be had is nil.
public sealed partial class LuaCodeBridge
{
    public static void MapCaptureAsyncGetSprite(string? uuid, VoidFuncObject? cb, int width, int height, bool showWeapon)
    {
        if (cb is not null && !string.IsNullOrEmpty(uuid) && width > 0 && height > 0)
        {
            MapRuntimeCapture.AsyncGetSpriteMapCapture(uuid, AsSprite(cb), width, height, showWeapon);
        }
    }

    public static void MapCaptureAsyncGetSpriteMapTmp(string? uuid, VoidFuncObject? cb, int width, int height)
    {
        if (cb is not null && !string.IsNullOrEmpty(uuid) && width > 0 && height > 0)
        {
            MapRuntimeCapture.AsyncGetSpriteMapCaptureLocalMapTmp(uuid, AsSprite(cb), width, height);
        }
    }

    public static void MapCaptureAsyncGetSpriteCurrentEditMap(VoidFuncObject? cb, int width, int height)
    {
        if (cb is not null && width > 0 && height > 0)
        {
            MapRuntimeCapture.AsyncGetSpriteMapCaptureCurrentEditMap(AsSprite(cb), width, height);
        }
    }

    public static void MapCaptureTryAsyncGetSpriteCurrentEditMap(VoidFuncObject? cb, int width, int height)
    {
        if (cb is not null && width > 0 && height > 0)
        {
            MapObjectRoot.ins?.SerializeToJson();
            MapRuntimeCapture.AsyncTryGetSpriteMapCaptureCurrentEditMap(AsSprite(cb), width, height);
        }
    }

    public static void MapCaptureClearAllTask() => MapRuntimeCapture.ClearAll();

    private static Action<Texture2D?> AsSprite(VoidFuncObject reply) => picture =>
        reply(picture is null ? null : Sprite.Create(picture, new Rect(0, 0, picture.width, picture.height), new Vector2(0.5f, 0.5f)));
}
