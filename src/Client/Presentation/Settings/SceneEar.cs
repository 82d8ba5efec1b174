using Client.Core;

namespace Client.Presentation;

/// <summary>Hears the game from the player's fighter while there is one. Between scenes a lasting ear hears it.</summary>
internal sealed class SceneEar : SceneSingleton<SceneEar>
{
    private static AudioListener? s_lasting;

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
        if (s_lasting == null)
        {
            DontDestroyOnLoad(s_lasting = new GameObject("GlobalAudioListener").AddComponent<AudioListener>());
        }
        s_lasting.enabled = false;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (s_lasting != null)
        {
            s_lasting.enabled = ins is null;
        }
    }
}
