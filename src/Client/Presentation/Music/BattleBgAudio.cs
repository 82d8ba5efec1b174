using Client.Core;
using Client.Data;

namespace Client.Presentation;

/// <summary>
/// Plays the music. Every scene with music has one of these; the first one stays and takes over the clips of later ones. The main camera's audio source
/// plays them at the volume from the settings; tracks are cross-faded.
/// </summary>
public sealed class BattleBgAudio : SceneSingleton<BattleBgAudio>
{
    private const float ChanceOfChange = 0.1f;

    private MusicFade _fade = null!;

    /// <summary>A scene with music was loaded, and its first frame is yet to come.</summary>
    private bool _isNewScene = true;

    /// <summary>The clips of the current scene. A later scene with clips of its own replaces them.</summary>
    public AudioClip[] clips = [];

    /// <summary>No music starts while it is set.</summary>
    [NotCloned] public bool stop;

    /// <summary>Plays the scene's music: despite its name also that of matches.</summary>
    public void PlayLobby()
    {
        if (!stop && clips.Length > 0 && Camera.main is { } camera)
        {
            var source = camera.GetComponent<AudioSource>();
            if (source == null)
            {
                source = camera.gameObject.AddComponent<AudioSource>();
                source.volume = AudioMgr.GetBGMVolume();
            }
            _fade.FadeTo(ChooseClip(source.clip), source);
        }
    }

    public void Play() => PlayLobby();

    /// <summary>Called when the next level is about to start: sometimes plays another track.</summary>
    public void ChangeLevel()
    {
        if (!stop && Random.value < ChanceOfChange)
        {
            Play();
        }
    }

    /// <summary>Stops the music at once, without fading.</summary>
    public void Stop() => _fade.End();

    public void Resume()
    {
        stop = false;
        Play();
    }

    protected override void Awake()
    {
        if (ins is { } existing)
        {
            existing.clips = clips.Length > 0 ? clips : existing.clips;
            existing._isNewScene = true;
            DestroyImmediate(gameObject);
            return;
        }
        base.Awake();
        this.KeepAcrossScenes();
        _fade = gameObject.FetchComponent<MusicFade>();
    }

    protected override void Update()
    {
        if (_isNewScene)
        {
            _isNewScene = false;
            PlayLobby();
        }
    }

    private AudioClip? ChooseClip(AudioClip? current) => clips.Length == 1 ? clips[0] : DevConfig.BackGroundMusicMode switch
    {
        0 => clips[Random.Range(0, clips.Length)],
        1 => clips[0],
        2 => clips[1],
        _ => current,
    };
}
