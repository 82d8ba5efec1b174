using Client.Core;

namespace Client.Presentation;

/// <summary>
/// The scene's audio listener: at the player's fighter while that is visible, else in the middle of the view. Between scenes there is a permanent one.
/// </summary>
internal sealed class SceneAudioListener : SceneSingleton<SceneAudioListener>
{
    private Transform? _who;

    public static AudioListener? Lasting { get; private set; }

    public void Follow(Transform? who)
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
        // Turned like the cameras, so that sounds from the right of the view are heard on the right.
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
