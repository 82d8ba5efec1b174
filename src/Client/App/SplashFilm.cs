using Client.Core;
using Client.Data;
using Client.Script;

namespace Client.App;

/// <summary>The intro video before the start screen. A key or a click skips it, but not in its first moments.</summary>
public sealed class SplashFilm : SceneSingleton<SplashFilm>
{
    private const string TemplatePath = "Scenes/Splash/Filmhead.template";

    private bool _hasEnded;
    private Animator? _pausedAnimator;

    /// <summary>Seconds until the video ends.</summary>
    public float destroy = 15;

    /// <summary>The player can skip the video once <see cref="destroy"/> is below this.</summary>
    public float jump_sec = 13;

    /// <summary>Shows the first frame as a still image while the rest of the game loads.</summary>
    public void ShowFirstFrame()
    {
        _pausedAnimator = Template.Load("Misc/" + TemplatePath).Instantiate(transform).GetComponent<Animator>()!;
        _pausedAnimator.speed = 0;
    }

    public void ShowFilm()
    {
        if (_pausedAnimator != null)
        {
            _pausedAnimator.speed = 1;
        }
        else
        {
            MiscLoader.ins?.LoadAndInstantiate<GameObject>("Scenes/Splash", TemplatePath, transform, world_position_stay: true);
        }
    }

    public void OnClickJump()
    {
        if (destroy < jump_sec)
        {
            SplashFilmDown();
        }
    }

    /// <summary>Ends the video. Then the scripts show the start screen; without scripts, the game quits.</summary>
    public void SplashFilmDown()
    {
        if (_hasEnded)
        {
            return;
        }
        _hasEnded = true;
        Destroy(gameObject);
        StaticData.splash_has_play = true;
        if (LuaMgr.ins is { } scripts)
        {
            scripts.CallGlobalFunction("SPLASH_FILM_DONE");
        }
        else
        {
            Application.Quit();
        }
    }

    protected override void Update()
    {
        // Counts real time, since the video also ends while a script has paused the game. Very slow frames count only in part.
        destroy -= HomeScreenMonitor.CappedFrameTime;
        if (destroy <= 0)
        {
            SplashFilmDown();
        }
        else if (Input.anyKeyDown)
        {
            OnClickJump();
            Input.ConsumeBackKey();
        }
    }
}
