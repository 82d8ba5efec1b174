using EngineApi.UI;

namespace Client.Sdk;

/// <summary>Plays a video on top of everything else.</summary>
public sealed class VideoScreen : ScriptBehaviour
{
    public VideoPlayer player = null!;

    /// <summary>The button that skips the video; hidden if that isn't allowed.</summary>
    public Button leave = null!;

    /// <param name="canLeave">Whether the video can be skipped, with the button in the corner or Escape.</param>
    public static void Show(string path, bool canLeave = true)
    {
        if (!VideoPlayer.isSupported)
        {
            Debug.LogWarning($"Skipped the video {Path.GetFileName(path)}: video playback isn't supported on this machine.");
            return;
        }
        var screen = Template.Load("UI/video.template").Instantiate().GetComponent<VideoScreen>()!;
        screen.leave.gameObject.SetActive(canLeave);
        screen.leave.onClick?.AddListener(screen.Close);
        screen.player.Ended += _ => screen.Close();
        screen.player.Play(path);
    }

    protected override void Update()
    {
        // The frames are as large as the screen allows, in their own aspect ratio.
        var playerTransform = (RectTransform)player.transform;
        var availableSize = ((RectTransform)playerTransform.parent!).rect.size;
        playerTransform.sizeDelta = VideoPlayer.FrameSize * Math.Min(availableSize.x / VideoPlayer.FrameSize.x, availableSize.y / VideoPlayer.FrameSize.y);
    }

    protected override void Awake()
    {
        IGameSound.Live?.PauseAudio();
        GetComponent<PopUp>()!.onCloseRequested = Leave;
    }

    protected override void OnDestroy() => IGameSound.Live?.ResumeAudio();

    /// <summary>Always handles the Escape key, so that it never closes the screen behind the video.</summary>
    private bool Leave()
    {
        if (leave.gameObject.activeSelf)
        {
            Close();
        }
        return true;
    }

    private void Close() => Destroy(gameObject);
}
