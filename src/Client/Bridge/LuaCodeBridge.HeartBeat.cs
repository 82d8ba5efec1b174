using Client.Net;

namespace Client.Bridge;

// The scripts' heartbeat.
public sealed partial class LuaCodeBridge
{
    /// <summary>Calls the scripts' NONE_BATTLE_HEART_BEAT at this interval, in seconds.</summary>
    public static void MainThreadStartHeartBeat(int interval)
    {
        if (interval > 0)
        {
            MainThread.ins?.StartHeartBeat(interval);
        }
    }
}
