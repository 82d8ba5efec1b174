/*
 * Lets scripts run voice chat through the current `VoiceController`; only the voice effect goes to
 * the voice room itself. `EnterRoom` takes no room id, as `SetRoomID` hands that to the controller
 * separately.
 */
using Client.Data;
using Client.Sdk;

namespace Client.Bridge;

// Voice chat.
public sealed partial class LuaCodeBridge
{
    /// <summary>
    /// Looked up again on each use, so that calls reach whichever controller is current.
    /// </summary>
    private static VoiceController Voice => VoiceController.Live;

    [Spare] public static void Uninit() => Voice.Uninit();

    /// <summary>There is one volume for both ways.</summary>
    [Spare] public static void SetMicVolume(float value) => Voice.SetSpeakerVolume(value);

    [Spare] public static void SetSpeakerVolume(float value) => Voice.SetSpeakerVolume(value);

    /// <summary>
    /// Without a live voice room the effect is dropped, not remembered here for the next one.
    /// </summary>
    [Spare] public static void SetVoiceType(int type) => IVoiceRoom.Live?.SetEffect(type);

    [Spare] public static bool EnableMic(bool value) => Voice.EnableMic(value);

    [Spare] public static int GetMicState() => Voice.GetMicState();

    [Spare] public static bool EnableSpeaker(bool value) => Voice.EnableSpeaker(value);

    [Spare] public static int GetSpeakerState() => Voice.GetSpeakerState();

    [Spare] public static int VoiceMgrType() => (int)Voice.VoiceMode;

    [Spare] public static void SetMgrType(int type) => Voice.VoiceMode = (eVoiceMode)type;

    /// <summary>
    /// Scripts pass the id without the prefix: on Toutiao "abc" becomes "15_abc", elsewhere it
    /// stays "abc".
    /// </summary>
    [Spare] public static void SetRoomID(string roomID) => Voice.RoomId = DevConfig.__IS_TOUTIAO_PLATFORM ? "15_" + roomID : roomID;

    [Spare] public static void SetVolumeScaleRate(float value) => Voice.SetVolumeScaleRate(value);

    [Spare] public static void EnterRoom() => Voice.EnterRoom();

    [Spare] public static void ExitRoom() => Voice.ExitRoom();
}
