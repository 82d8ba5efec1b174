using Client.Core;
using Client.Data;
using Client.Multiplayer;
using Client.Player;
using Client.Sdk;
using EngineApi.UI;
using Wire.Battle;

namespace Client.Ui;

/// <summary>The button that sends a voice message, in team modes to teammates. Hidden without other players, and while voice messages are off.</summary>
public sealed class UIVoiceMessage : SceneSingleton<UIVoiceMessage>
{
    public Button? btn;

    /// <summary>Shown while recording.</summary>
    public GameObject? ani;

    public void OnClickMic()
    {
        if (!VoiceMgr.StartRecord(OnRecorded))
        {
            // "Somebody is talking already!"
            UIPopMsg.Show("正在录音或者说话!");
        }
    }

    protected override void Start() => btn.Alive()?.onClick?.AddListener(OnClickMic);

    protected override void Update()
    {
        var isShown = VoiceMgr.ins is not null && DevConfig.EnableVoice && VoiceMgr.IsEnabled && !IBattleConnection.Live.IsAlone;
        btn.Alive()?.gameObject.SetActive(isShown);
        ani.Alive()?.SetActive(isShown && VoiceMgr.ins is { IsRecording: true });
    }

    private static void OnRecorded(string? message)
    {
        if (message is null)
        {
            UIPopMsg.Show("No microphone was found.");
        }
        else if (PlayerRootScript.self is { } speaker)
        {
            IBattleConnection.Live.Send(new VoiceMessage(speaker.syncPlayer.id, message));
        }
    }
}
