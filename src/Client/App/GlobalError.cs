using Client.Script;

namespace Client.App;

/// <summary>Notes that a character's physics are broken, and lets the scripts end the match for it, once.</summary>
public static class GlobalError
{
    private static ErrorCode _ErrorCodePhysicsNow;
    private static bool _IsErrorPhysicsCharacter;
    private static bool _HasCheckIsErrorPhysicsCharacter;

    /// <summary>Where it was noticed. Scripts show the numbers.</summary>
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

    /// <summary>False forgets the error, so that the next one counts again.</summary>
    public static void SetIsErrorPhysicsCharacter(bool isError, ErrorCode errorCode)
    {
        _IsErrorPhysicsCharacter = isError;
        _ErrorCodePhysicsNow = isError ? errorCode : ErrorCode.None;
        _HasCheckIsErrorPhysicsCharacter &= isError;
        CheckIsErrorPhysicsCharacter();
    }

    public static void CheckIsErrorPhysicsCharacter()
    {
        if (!_IsErrorPhysicsCharacter || _HasCheckIsErrorPhysicsCharacter)
        {
            return;
        }
        _HasCheckIsErrorPhysicsCharacter = true;
        if (LuaMgr.ins is { } scripts)
        {
            scripts.CallGlobalFunction("GLOBAL_ERROR_PHYSICS_CHARACTER", (int)_ErrorCodePhysicsNow);
        }
        else
        {
            SceneMgr.LoadLevel("GameLogin");
        }
    }
}
