using Client.Data;
using Client.Net;
using Client.Script;

namespace Client.Player;

/// <summary>Records that a character's physics have failed, and lets the scripts end the match, once.</summary>
public static class GlobalError
{
    private static ErrorCode _errorCode;
    private static bool _hasError;
    private static bool _hasReportedError;

    /// <summary>Where the error was noticed: "Parkour" is the revival of a fighter in any mode, "Multi" the server. Scripts show the numbers.</summary>
    public enum ErrorCode
    {
        None = 0,
        UnKnown = 1,
        ErrorCodePhysics = 10000,
        ErrorCodePhysics_SyncPlayer1 = 10001,
        ErrorCodePhysics_SyncPlayer2 = 10002,
        ErrorCodePhysics_GameMgrForceSync1 = 10005,
        ErrorCodePhysics_GameMgrForceSync2 = 10006,
        ErrorCodePhysics_GameMgrParkour = 10007,
        ErrorCodePhysics_GameMgrMulti = 10008,
    }

    /// <summary>Records and reports an error. With false, clears it, so that the next one is reported again.</summary>
    public static void SetIsErrorPhysicsCharacter(bool isError, ErrorCode errorCode)
    {
        _hasError = isError;
        _errorCode = isError ? errorCode : ErrorCode.None;
        _hasReportedError &= isError;
        CheckIsErrorPhysicsCharacter();
    }

    /// <summary>Reports the recorded error, unless that has happened already.</summary>
    public static void CheckIsErrorPhysicsCharacter()
    {
        if (!_hasError || _hasReportedError)
        {
            return;
        }
        _hasReportedError = true;
        // The other players needn't wait for one who can't go on fighting.
        BattleServer.TryDisconnected(ignore_any_error: true);
        if (LuaMgr.ins is { } scripts)
        {
            scripts.CallGlobalFunction("GLOBAL_ERROR_PHYSICS_CHARACTER", (int)_errorCode);
        }
        else
        {
            SceneMgr.LoadLevel("GameLogin");
        }
    }
}
