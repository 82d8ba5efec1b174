using Client.Data;

namespace Client.Sdk;

public enum eVoiceMode
{
    RealTime = 0,

    /// <summary>Recorded messages.</summary>
    OfflineVoice = 1,
}

/// <summary>A service for live voice chat in a room. The game has none, and sends recorded messages instead.</summary>
public interface IVoiceRoom
{
    static IVoiceRoom? Live { get; set; }

    void Enter(string room, string user);

    void Exit();

    void SetEffect(int type);
}

/// <summary>The settings of voice chat, for scripts.</summary>
public sealed class VoiceController
{
    private const int On = 1;

    private float _volumeScaleRate = 0.5f;

    /// <summary>The only instance.</summary>
    public static VoiceController Live { get; } = new();

    public eVoiceMode VoiceMode
    {
        get;
        set
        {
            field = value;
            VoiceMgr.IsEnabled = value == eVoiceMode.OfflineVoice;
        }
    } = eVoiceMode.OfflineVoice;

    public string OpenID { get; private set; } = "";

    public string? RoomId { get; set; }

    public bool IsEnableMic => VoiceMgr.IsMicrophoneOn;

    public bool IsEnableSpeaker => VoiceMgr.IsSpeakerOn;

    /// <summary>The factor for the volume of music and effects, which are quieter during live voice chat.</summary>
    public float VolumeScale => IVoiceRoom.Live is not null && RoomId is not null && (IsEnableMic || IsEnableSpeaker) ? _volumeScaleRate : 1;

    /// <summary>Sets the player's id, if voice chat is enabled.</summary>
    public void OnInit(string openId) => OpenID = DevConfig.EnableVoice ? openId : "";

    public void Uninit()
    {
        ExitRoom();
        OpenID = "";
    }

    public void EnableMic(bool on)
    {
        VoiceMgr.IsMicrophoneOn = on;
        ScaleSound();
    }

    public bool EnableSpeaker(bool on)
    {
        VoiceMgr.IsSpeakerOn = on;
        ScaleSound();
        return true;
    }

    public int GetMicState() => IsEnableMic ? On : 0;

    public int GetSpeakerState() => IsEnableSpeaker ? On : 0;

    public void SetSpeakerVolume(float value) => VoiceMgr.Volume = Math.Clamp(value, 0, 1);

    /// <summary>Sets the factor for the volume of music and effects during live voice chat.</summary>
    public void SetVolumeScaleRate(float value)
    {
        _volumeScaleRate = value;
        ScaleSound();
    }

    public void EnterRoom()
    {
        if (DevConfig.EnableVoice && VoiceMode == eVoiceMode.RealTime && RoomId is { } room)
        {
            IVoiceRoom.Live?.Enter(room, OpenID);
            ScaleSound();
        }
    }

    public void ExitRoom()
    {
        IVoiceRoom.Live?.Exit();
        RoomId = null;
        ScaleSound();
    }

    private void ScaleSound()
    {
        IGameSound.Scale = VolumeScale;
        IGameSound.Live?.ApplyVolumes();
    }
}
