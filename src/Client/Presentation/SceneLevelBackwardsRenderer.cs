namespace Client.Presentation;

/// <summary>The background image of a level: it fills the camera's view, and fades in over the image of the previous level.</summary>
/// <remarks>It moves after the cameras: otherwise its border would show when the view jumps to another fighter.</remarks>
[ExecutionOrder(10)]
public sealed class SceneLevelBackwardsRenderer : ScriptBehaviour
{
    private const float FadeSpeed = 3;

    /// <summary>Larger than the view, so that its border stays out of sight when the view shakes.</summary>
    private const float SizeMargin = 1.05f;

    private static readonly Vector3 s_backgroundPosition = new(9000, 0, 0);

    private SpriteRenderer[] _spriteRenderers = [];
    private Color[] _colors = [];
    private bool _isFadingOut;
    private (float Size, float Aspect) _lastView;
    private Transform? _followedCamera;

    public SpriteRenderer? spriteRenderer { get; private set; }

    /// <summary>Whether the fading is on; themes with an effect of their own do without.</summary>
    public bool enableDefaultBgEffect { get; private set; } = true;

    /// <summary>Keeps the image far behind the middle of the world; off while it follows a camera.</summary>
    public bool EnableFixedPosition { get; set; } = true;

    /// <summary>The image's opacity, 0 to 1.</summary>
    public float BackAlpha => _spriteRenderers.Length > 0 ? _spriteRenderers[0].color.a : 1;

    public void FadeOut() => _isFadingOut = true;

    /// <summary>Follows a camera that moves through a wide level.</summary>
    public void FollowCamera(Transform camera)
    {
        _followedCamera = camera;
        EnableFixedPosition = false;
        SetScale(isForceSet: true);
    }

    public void SetDefaultBgEffect(bool isEnabled) => enableDefaultBgEffect = isEnabled;

    /// <summary>Fits the image to the camera's view, if that has changed or if it is forced.</summary>
    public void SetScale(bool isForceSet)
    {
        if (spriteRenderer == null)
        {
            spriteRenderer = GetComponent<SpriteRenderer>();
        }
        var camera = Camera.main;
        if (camera == null || spriteRenderer == null || spriteRenderer.sprite.Alive() is not { } sprite
            || _lastView == (camera.orthographicSize, camera.aspect) && !isForceSet)
        {
            return;
        }
        _lastView = (camera.orthographicSize, camera.aspect);
        var size = sprite.rect.size / sprite.pixelsPerUnit;
        var scale = camera.aspect > size.x / size.y
            ? camera.orthographicSize * camera.aspect * 2 / size.x + 0.1f
            : camera.orthographicSize * 2 / size.y;
        transform.localScale = Vector3.one * (scale * SizeMargin);
    }

    protected override void Start()
    {
        _spriteRenderers = GetComponentsInChildren<SpriteRenderer>(true);
        _colors = [.. _spriteRenderers.Select(renderer => renderer.color)];
        // Only fades in over an older one: the first image would appear out of an empty sky.
        foreach (var renderer in FindObjectsOfType<SceneLevelBackwardsRenderer>().Length > 1 ? _spriteRenderers : [])
        {
            renderer.color = Transparent(renderer.color);
        }
        SetScale(false);
    }

    protected override void LateUpdate()
    {
        SetScale(false);
        var step = enableDefaultBgEffect ? Math.Clamp(Time.deltaTime, 0, 0.02f) * FadeSpeed : 1;
        for (var i = 0; i < _spriteRenderers.Length; i++)
        {
            if (_spriteRenderers[i] != null && CanShow(_spriteRenderers[i]))
            {
                var target = _isFadingOut && enableDefaultBgEffect ? Transparent(_colors[i]) : _colors[i];
                _spriteRenderers[i].color = Color.Lerp(_spriteRenderers[i].color, target, step);
            }
        }
        UpdatePosition();
    }

    private void UpdatePosition()
    {
        transform.drawnRelativeTo = EnableFixedPosition ? null : _followedCamera;
        if (EnableFixedPosition)
        {
            transform.position = s_backgroundPosition;
        }
        else if (_followedCamera != null)
        {
            transform.position = new Vector3(s_backgroundPosition.x, _followedCamera.position.y, _followedCamera.position.z);
        }
        // A close-up may reach beyond the ordinary view, which the image just fills.
        if (Camera.main is { } camera)
        {
            transform.position += camera.transform.rotation * camera.visiblePartOverhang;
        }
    }

    /// <summary>A large image would hold up the game if it faded in before its texture is ready.</summary>
    private static bool CanShow(SpriteRenderer renderer) =>
        renderer.color.a > 0 || renderer.sprite.Alive()?.texture is not Texture2D image || image.PrepareToDraw();

    private static Color Transparent(Color color) => new(color.r, color.g, color.b, 0);
}
