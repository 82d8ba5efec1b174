using Client.Core;

namespace Client.Presentation;

/// <summary>
/// The scene's audio listener: at the player's living fighter while that is visible, else in the middle of the view. Between scenes there is a permanent one.
/// </summary>
internal sealed class SceneAudioListener : SceneSingleton<SceneAudioListener>
{
    /// <summary>Seconds. Without gliding, an explosion would jump from ear to ear when it kills the player.</summary>
    private const float GlideTime = 0.3f;

    private Transform? _target;

    public static AudioListener? Global { get; private set; }

    public void Follow(Transform? target)
    {
        // Not as a child: it has to outlive whom it follows.
        _target = target;
        if (target != null)
        {
            transform.position = target.position;
        }
    }

    protected override void Awake()
    {
        DestroyImmediate(ins?.gameObject);
        base.Awake();
        // Turned like the cameras, so that sounds from the right of the view are heard on the right.
        transform.rotation = Quaternion.LookRotation(Vector3.right);
        if (Global == null)
        {
            DontDestroyOnLoad(Global = new GameObject("GlobalAudioListener").AddComponent<AudioListener>());
        }
        Global.enabled = false;
    }

    protected override void LateUpdate()
    {
        var view = LevelAreas.VisibleArea;
        transform.position = _target.Alive()?.position is { } targetPosition && view.Contains(new Vector2(-targetPosition.z, targetPosition.y))
            ? targetPosition : Vector3.Lerp(transform.position, new Vector3(0, view.center.y, -view.center.x), Time.unscaledDeltaTime / GlideTime);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (Global != null)
        {
            Global.enabled = ins is null;
        }
    }
}
