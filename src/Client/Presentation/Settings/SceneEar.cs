using Client.Core;

namespace Client.Presentation;

/// <summary>
/// Hears the game from the player's fighter while one sees it, otherwise from the middle of the picture. Between scenes a lasting ear hears it.
/// </summary>
internal sealed class SceneEar : SceneSingleton<SceneEar>
{
    private Transform? _who;

    public static AudioListener? Lasting { get; private set; }

    public void GoWith(Transform? who)
    {
        // Not as a child: it has to outlive whom it follows.
        _who = who;
        if (who != null)
        {
            transform.position = who.position;
        }
    }

    protected override void Awake()
    {
        DestroyImmediate(ins?.gameObject);
        base.Awake();
        // As the cameras do: what is on the right of the picture is heard there.
        transform.rotation = Quaternion.LookRotation(Vector3.right);
        if (Lasting == null)
        {
            DontDestroyOnLoad(Lasting = new GameObject("GlobalAudioListener").AddComponent<AudioListener>());
        }
        Lasting.enabled = false;
    }

    protected override void LateUpdate()
    {
        var picture = SideView.Picture;
        transform.position = _who.Alive()?.position is { } place && picture.Contains(new Vector2(-place.z, place.y))
            ? place : new Vector3(0, picture.center.y, -picture.center.x);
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
