using Client.Core;
using Client.Data;

namespace Client.Presentation;

/// <summary>
/// The music. Every scene that has some brings one of these; the first lives on, takes over the pieces of the later ones and begins anew. It comes
/// from the main camera, whose source has the player's volume; a new piece takes over softly.
/// </summary>
public sealed class BattleBgAudio : SceneSingleton<BattleBgAudio>
{
    private const float ChanceOfChange = 0.1f;

    private MusicFade _fade = null!;

    /// <summary>A scene with music has come, and its first frame is yet to come.</summary>
    private bool _hasArrived = true;

    /// <summary>The pieces of this place. A scene that brings some of its own changes them.</summary>
    public AudioClip[] clips = [];

    /// <summary>No music begins.</summary>
    [NotCopied] public bool stop;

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
            _fade.GoOverTo(Pick(source.clip), source);
        }
    }

    public void Play() => PlayLobby();

    /// <summary>Now and then a new level has new music.</summary>
    public void ChangeLevel()
    {
        if (!stop && Random.value < ChanceOfChange)
        {
            Play();
        }
    }

    /// <summary>At once, for somebody is about to speak.</summary>
    public void Stop() => _fade.End();

    public void Resume()
    {
        stop = false;
        Play();
    }

    protected override void Awake()
    {
        if (ins is { } before)
        {
            before.clips = clips.Length > 0 ? clips : before.clips;
            before._hasArrived = true;
            DestroyImmediate(gameObject);
            return;
        }
        base.Awake();
        this.KeepForGood();
        _fade = gameObject.FetchComponent<MusicFade>();
    }

    protected override void Update()
    {
        if (_hasArrived)
        {
            _hasArrived = false;
            PlayLobby();
        }
    }

    private AudioClip? Pick(AudioClip? present) => clips.Length == 1 ? clips[0] : DevConfig.BackGroundMusicMode switch
    {
        0 => clips[Random.Range(0, clips.Length)],
        1 => clips[0],
        2 => clips[1],
        _ => present,
    };
}
