using Client.Core;
using Client.MapEditor;
using Client.Ui;

namespace Client.Bridge;

// Previews of maps. Requests without an id or a size get no callback; if there is no preview, the callback gets nil.
public sealed partial class LuaCodeBridge
{
    /// <summary>Gets the preview of a published map.</summary>
    public static void MapCaptureAsyncGetSprite(string? uuid, VoidFuncObject? cb, int width, int height, bool showWeapon)
    {
        if (cb is not null && !string.IsNullOrEmpty(uuid) && width > 0 && height > 0)
        {
            MapRuntimeCapture.AsyncGetSpriteMapCapture(uuid, CreateSpriteReply(cb), width, height, showWeapon);
        }
    }

    /// <summary>Gets the preview of one of the player's own maps.</summary>
    public static void MapCaptureAsyncGetSpriteMapTmp(string? uuid, VoidFuncObject? cb, int width, int height)
    {
        if (cb is not null && !string.IsNullOrEmpty(uuid) && width > 0 && height > 0)
        {
            MapRuntimeCapture.AsyncGetSpriteMapCaptureLocalMapTmp(uuid, CreateSpriteReply(cb), width, height);
        }
    }

    /// <summary>Gets the preview of a map's backup on the server, by its address.</summary>
    public static void MapCaptureAsyncGetSpriteBackup(string? url, VoidFuncObject? cb, int width, int height)
    {
        if (cb is not null && !string.IsNullOrEmpty(url) && width > 0 && height > 0)
        {
            MapRuntimeCapture.AsyncGetSpriteMapCaptureCopy(url, CreateSpriteReply(cb), width, height);
        }
    }

    /// <summary>Gets the preview of the map in the editor.</summary>
    public static void MapCaptureTryAsyncGetSpriteCurrentEditMap(VoidFuncObject? cb, int width, int height)
    {
        if (cb is not null && width > 0 && height > 0)
        {
            // The preview shows what the editor has written last.
            MapObjectRoot.ins?.SerializeToJson();
            MapRuntimeCapture.AsyncTryGetSpriteMapCaptureCurrentEditMap(CreateSpriteReply(cb), width, height);
        }
    }

    /// <summary>Forgets all requests but those that are being answered.</summary>
    public static void MapCaptureClearAllTask() => MapRuntimeCapture.ClearAll();

    /// <summary>Renders a text as an image. The id must not be empty, but has no other effect.</summary>
    public static void CaptureTextImage(string? uuid, VoidFuncObject? cb, int width, int height, string? content)
    {
        if (cb is not null && !string.IsNullOrEmpty(uuid) && width > 0 && height > 0)
        {
            Text2Image.AsyncGetTextImage(uuid, content, texture => cb(texture), width, height);
        }
    }

    /// <summary>Saves an image with a text and previews of maps, one above the other. False without images.</summary>
    public static bool MapCaptureAllUgcMap(Texture2D? txtTex, Sprite? sprite1, Sprite? sprite2, Sprite? sprite3, Sprite? sprite4, Sprite? sprite5)
    {
        Sprite?[] sprites = [sprite5, sprite4, sprite3, sprite2, sprite1];
        if (CameraCapture.MergeImage([.. sprites.Select(static sprite => sprite?.texture).Append(txtTex).OfType<Texture2D>()]) is not { } merged)
        {
            return false;
        }
        ComponentScreenCapture.Save(merged);
        EngineApi.Object.Destroy(merged);
        return true;
    }

    internal static Action<Texture2D?> CreateSpriteReply(VoidFuncObject reply) => texture =>
        reply(texture is null ? null : Sprite.Create(texture, new Rect(0, 0, texture.width, texture.height), new Vector2(0.5f, 0.5f)));
}
