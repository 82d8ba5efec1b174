using Client.Net;

namespace Client.Bridge;

// Work that is spread over frames, and the scripts' heart beat.
public sealed partial class LuaCodeBridge
{
    /// <summary>Calls NONE_BATTLE_HEART_BEAT every so many seconds.</summary>
    public static void MainThreadStartHeartBeat(int interval)
    {
        if (interval > 0)
        {
            MainThread.ins?.StartHeartBeat(interval);
        }
    }
}
