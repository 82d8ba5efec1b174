using Client.Core;

namespace Client.Presentation;

/// <summary>Hears the game from the player's fighter while there is one. Between scenes a lasting ear hears it.</summary>
internal sealed class SceneEar : SceneSingleton<SceneEar>
{
    public static AudioListener? Lasting { get; private set; }

    public void GoWith(Transform? who)
    {
        // Not as a child: it has to outlive whom it follows.
        GetComponent<FollowPosition>()!.transformFollowed = who;
        if (who != null)
        {
            transform.position = who.position;
        }
    }

    protected override void Awake()
    {
        DestroyImmediate(ins?.gameObject);
        base.Awake();
        if (Lasting == null)
        {
            DontDestroyOnLoad(Lasting = new GameObject("GlobalAudioListener").AddComponent<AudioListener>());
        }
        Lasting.enabled = false;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (Lasting != null)
        {
            Lasting.enabled = ins is null;
        }
    }
}
