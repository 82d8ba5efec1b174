using Client.Core;
using Client.Net;

namespace Client.Bridge;

// Work that is spread over frames, and the regular calls to the scripts ("heartbeat").
public static partial class LuaCodeBridgeExtras
{
    /// <summary>Queues a task. Only one of these tasks runs in each frame.</summary>
    public static void PostPerFrameTask(VoidFuncVoid? task)
    {
        if (task is not null)
        {
            MainThread.ins?.PostPerFrameTask(task.Invoke);
        }
    }

    public static void MainThreadStopHeartBeat() => MainThread.ins?.StopHeartBeat();

    public static void MainThreadResumeHeartBeat() => MainThread.ins?.ResumeHeartBeat();
}
