using Client.Core;
using Client.MapEditor;

namespace Client.Bridge;

// The preview of the map in the editor. Outside the editor, the callback is never called. If the preview can't be made, it gets nil.
public sealed partial class LuaCodeBridge
{
    [CompatibilityOnly]
    public static void MapCaptureAsyncGetSpriteCurrentEditMap(VoidFuncObject? cb, int width, int height)
    {
        if (cb is not null && width > 0 && height > 0)
        {
            MapRuntimeCapture.AsyncGetSpriteMapCaptureCurrentEditMap(CreateSpriteReply(cb), width, height);
        }
    }
}
