using EngineApi.UI;

namespace Client.Sdk;

/// <summary>A film over everything else.</summary>
public sealed class FilmScreen : ScriptBehaviour
{
    public FilmPlayer player = null!;

    /// <summary>Hidden when the film has to be seen to its end.</summary>
    public Button leave = null!;

    /// <param name="canLeave">With the key in the corner, or Escape.</param>
    public static void Show(string path, bool canLeave = true)
    {
        if (!FilmPlayer.isSupported)
        {
            Debug.LogWarning($"The film {Path.GetFileName(path)} is left out: this machine can't show films.");
            return;
        }
        var screen = Template.Load("UI/film.template").Instantiate().GetComponent<FilmScreen>()!;
        screen.leave.gameObject.SetActive(canLeave);
        screen.leave.onClick?.AddListener(screen.Close);
        screen.player.Ended += _ => screen.Close();
        screen.player.Play(path);
    }

    protected override void Update()
    {
        // As large as the screen lets it be, in its own shape.
        var place = (RectTransform)player.transform;
        var room = ((RectTransform)place.parent!).rect.size;
        place.sizeDelta = FilmPlayer.Shape * Math.Min(room.x / FilmPlayer.Shape.x, room.y / FilmPlayer.Shape.y);
    }

    protected override void Awake()
    {
        IGameSound.Live?.PauseAudio();
        GetComponent<PopUp>()!.leave = Leave;
    }

    protected override void OnDestroy() => IGameSound.Live?.ResumeAudio();

    /// <summary>What lies behind isn't left, whether the film can be or not.</summary>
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
