using Client.Core;
using Client.MapEditor;

namespace Client.Bridge;

// Small pictures of maps. What can't be asked for isn't answered; a picture that can't be had is nil.
public sealed partial class LuaCodeBridge
{
    [Spare]
    public static void MapCaptureAsyncGetSpriteCurrentEditMap(VoidFuncObject? cb, int width, int height)
    {
        if (cb is not null && width > 0 && height > 0)
        {
            MapRuntimeCapture.AsyncGetSpriteMapCaptureCurrentEditMap(AsSprite(cb), width, height);
        }
    }
}
