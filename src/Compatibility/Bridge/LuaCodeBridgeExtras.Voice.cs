using Client.Data;
using Client.Sdk;

namespace Client.Bridge;

// Voice chat.
public static partial class LuaCodeBridgeExtras
{
    private static VoiceController Voice => VoiceController.Live;

    public static void Uninit() => Voice.Uninit();

    /// <summary>Sets the speaker's volume: the microphone has none.</summary>
    public static void SetMicVolume(float value) => Voice.SetSpeakerVolume(value);

    public static void SetSpeakerVolume(float value) => Voice.SetSpeakerVolume(value);

    public static void SetVoiceType(int type) => IVoiceRoom.Live?.SetEffect(type);

    /// <summary>Returns whether the microphone is on now: the player must have allowed it.</summary>
    public static bool EnableMic(bool value)
    {
        var isAllowed = value && WPermissionUtils.HasGetPermission(WPermissionUtils.ePermission.RECORD_AUDIO);
        if (value && !isAllowed)
        {
            WPermissionUtils.RequestPermissionSequence([WPermissionUtils.ePermission.RECORD_AUDIO]);
        }
        Voice.EnableMic(isAllowed);
        return isAllowed;
    }

    public static int GetMicState() => Voice.GetMicState();

    public static bool EnableSpeaker(bool value) => Voice.EnableSpeaker(value);

    public static int GetSpeakerState() => Voice.GetSpeakerState();

    public static int VoiceMgrType() => (int)Voice.VoiceMode;

    public static void SetMgrType(int type) => Voice.VoiceMode = (eVoiceMode)type;

    /// <summary>The build for an app platform marks its voice rooms with a prefix.</summary>
    public static void SetRoomID(string roomID) => Voice.RoomId = DevConfig.__IS_TOUTIAO_PLATFORM ? "15_" + roomID : roomID;

    public static void SetVolumeScaleRate(float value) => Voice.SetVolumeScaleRate(value);

    public static void EnterRoom() => Voice.EnterRoom();

    public static void ExitRoom() => Voice.ExitRoom();
}
