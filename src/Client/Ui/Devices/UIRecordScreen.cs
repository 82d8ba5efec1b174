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

    /// <summary>Shown while recording.</summary>
    public GameObject? m_RecordState;

    private bool _isRecording;
    private bool _isPaused;
    private bool _isUserCancelRecord;

    private static RecordScreenButtJoint RecordButton => RecordScreenButtJoint.Instance;

    public void OnClickRecord()
    {
        if (_isUserCancelRecord)
        {
            Base.Events.fire2Lua("OnUserCancelRecord");
            _isUserCancelRecord = false;
        }
        if (!_isRecording)
        {
            _isRecording = RecordButton.ScreenRecordBegin();
            m_RecordState.Alive()?.SetActive(_isRecording);
        }
        else
        {
            _isPaused = !_isPaused;
            if (_isPaused)
            {
                RecordButton.ScreenRecordPause();
            }
            else
            {
                RecordButton.ScreenRecordResume();
            }
            m_RecordState.Alive()?.SetActive(!_isPaused);
        }
    }

    protected override void Start()
    {
        // A player's map restarts after each death, and the recording goes on.
        _isRecording = RecordButton.IsRecording;
        _isPaused = _isRecording && RecordButton.IsPaused;
        m_RecordState.Alive()?.SetActive(_isRecording && !_isPaused);
        // The mode of a custom room is only known later.
        var isShown = DevConfig.IsEnableRecordShare && MatchSetup.CurrentMode is { HasCustomRooms: true } or { IsRace: false, IsLesson: false };
        if (m_RecordBtn == null || !isShown)
        {
            m_RecordBtn.Alive()?.gameObject.SetActive(false);
            return;
        }
        RecordButton.OnRecordResult = OnRecordingEnded;
        RecordButton.OnCancelRecordOption = () => _isUserCancelRecord = true;
        // Without other players the voice button is hidden, and this button moves there.
        if (!DevConfig.EnableVoice || IBattleConnection.Live.IsAlone)
        {
            m_RecordBtn.GetComponent<RectTransform>()!.anchoredPosition += new Vector2(VoiceButtonWidth, 0);
        }
        m_RecordBtn.onClick?.AddListener(OnClickRecord);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        RecordButton.OnRecordResult = RecordButton.OnCancelRecordOption = null;
    }

    private void OnRecordingEnded()
    {
        _isRecording = _isPaused = false;
        m_RecordState.Alive()?.SetActive(false);
    }
}
