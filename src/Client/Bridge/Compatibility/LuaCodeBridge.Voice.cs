/*
 * Gives scripts control of voice chat by handing their calls to the live VoiceController, except
 * for the voice effect, which goes to the live room. Nothing is stored here: room id and mode are
 * set on the controller. EnterRoom takes no id, so scripts pass it separately through SetRoomID.
 */
using Client.Data;
using Client.Sdk;

namespace Client.Bridge;

// Voice chat.
public sealed partial class LuaCodeBridge
{
    /// <summary>
    /// Looked up again on each use, not cached, so a call reaches whichever controller is live at
    /// that moment.
    /// </summary>
    private static VoiceController Voice => VoiceController.Live;

    [CompatibilityOnly] public static void Uninit() => Voice.Uninit();

    /// <summary>Sets the speaker's volume: the microphone has none.</summary>
    [CompatibilityOnly] public static void SetMicVolume(float value) => Voice.SetSpeakerVolume(value);

    [CompatibilityOnly] public static void SetSpeakerVolume(float value) => Voice.SetSpeakerVolume(value);

    /// <summary>
    /// Without a live room this does nothing, and the effect isn't kept here for a later one.
    /// </summary>
    [CompatibilityOnly] public static void SetVoiceType(int type) => IVoiceRoom.Live?.SetEffect(type);

    [CompatibilityOnly] public static bool EnableMic(bool value) => Voice.EnableMic(value);

    [CompatibilityOnly] public static int GetMicState() => Voice.GetMicState();

    [CompatibilityOnly] public static bool EnableSpeaker(bool value) => Voice.EnableSpeaker(value);

    [CompatibilityOnly] public static int GetSpeakerState() => Voice.GetSpeakerState();

    [CompatibilityOnly] public static int VoiceMgrType() => (int)Voice.VoiceMode;

    /// <summary>
    /// Takes the number of an eVoiceMode value, as VoiceMgrType returns it; the cast doesn't check
    /// the range.
    /// </summary>
    [CompatibilityOnly] public static void SetMgrType(int type) => Voice.VoiceMode = (eVoiceMode)type;

    /// <summary>The build for an app platform marks its voice rooms with a prefix.</summary>
    [CompatibilityOnly] public static void SetRoomID(string roomID) => Voice.RoomId = DevConfig.__IS_TOUTIAO_PLATFORM ? "15_" + roomID : roomID;

    [CompatibilityOnly] public static void SetVolumeScaleRate(float value) => Voice.SetVolumeScaleRate(value);

    [CompatibilityOnly] public static void EnterRoom() => Voice.EnterRoom();

    [CompatibilityOnly] public static void ExitRoom() => Voice.ExitRoom();
}
