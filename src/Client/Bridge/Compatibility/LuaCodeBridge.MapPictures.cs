using Client.Core;
using Client.MapEditor;

namespace Client.Bridge;

// Previews of maps. Invalid requests get no callback; if there is no preview, the callback gets nil.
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
