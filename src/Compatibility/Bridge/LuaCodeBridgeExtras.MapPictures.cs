using Client.Core;
using Client.MapEditor;

namespace Client.Bridge;

// The preview of the map in the editor. Outside the editor, the callback is never called. If the preview can't be made, it gets nil.
public static partial class LuaCodeBridgeExtras
{
    public static void MapCaptureAsyncGetSpriteCurrentEditMap(VoidFuncObject? cb, int width, int height)
    {
        if (cb is not null && width > 0 && height > 0)
        {
            MapRuntimeCapture.AsyncGetSpriteMapCaptureCurrentEditMap(LuaCodeBridge.CreateSpriteReply(cb), width, height);
        }
    }
}
