using Client.Core;
using Client.Data;
using Client.Multiplayer;
using Client.Sdk;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>The button that records a match; further clicks pause and resume. The recording ends with the match.</summary>
public sealed class UIRecordScreen : SceneSingleton<UIRecordScreen>
{
    private const int VoiceButtonWidth = 125;

    public Button? m_RecordBtn;

    /// <summary>Shown while recording, but not during a pause.</summary>
    public GameObject? m_RecordState;

    private bool _isRecording;
    private bool _isPaused;
    /// <summary>Whether the last recording ended without a video. The next click fires <c>OnUserCancelRecord</c>.</summary>
    private bool _wasCanceled;

    private static RecordScreenButtJoint Recorder => RecordScreenButtJoint.Instance;

    public void OnClickRecord()
    {
        if (_wasCanceled)
        {
            Base.Events.fire2Lua("OnUserCancelRecord");
            _wasCanceled = false;
        }
        if (!_isRecording)
        {
            _isRecording = Recorder.ScreenRecordBegin();
            m_RecordState.Alive()?.SetActive(_isRecording);
        }
        else
        {
            _isPaused = !_isPaused;
            if (_isPaused)
            {
                Recorder.ScreenRecordPause();
            }
            else
            {
                Recorder.ScreenRecordResume();
            }
            m_RecordState.Alive()?.SetActive(!_isPaused);
        }
    }

    protected override void Start()
    {
        // Outside of rooms, a map may restart after a death, and the recording goes on.
        _isRecording = Recorder.IsRecording;
        _isPaused = _isRecording && Recorder.IsPaused;
        m_RecordState.Alive()?.SetActive(_isRecording && !_isPaused);
        // The mode of a custom room is only known later.
        var isShown = DevConfig.IsEnableRecordShare && MatchSetup.CurrentMode is { HasCustomRooms: true } or { IsRace: false, IsTutorial: false };
        if (m_RecordBtn == null || !isShown)
        {
            m_RecordBtn.Alive()?.gameObject.SetActive(false);
            return;
        }
        Recorder.OnRecordResult = OnRecordingEnded;
        Recorder.OnCancelRecordOption = () => _wasCanceled = true;
        // Where the voice button is hidden, this button moves to the edge of the screen.
        if (!DevConfig.EnableVoice || IBattleConnection.Live.IsAlone)
        {
            m_RecordBtn.GetComponent<RectTransform>()!.anchoredPosition += new Vector2(VoiceButtonWidth, 0);
        }
        m_RecordBtn.onClick?.AddListener(OnClickRecord);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Recorder.OnRecordResult = Recorder.OnCancelRecordOption = null;
    }

    private void OnRecordingEnded()
    {
        _isRecording = _isPaused = false;
        m_RecordState.Alive()?.SetActive(false);
    }
}
