namespace EngineApi;

/// <summary>Shows the scene. Cameras with a higher depth draw over those with a lower one.</summary>
public sealed class Camera : Behaviour
{
    /// <summary>In pixels: a view that has moved by less looks the same.</summary>
    private const float MinVisibleMove = 1 / 3f;

    private float _aspect;
    private Vector3 _pendingMove;

    public bool orthographic { get; set; }

    /// <summary>Half the height of what an orthographic camera shows.</summary>
    public float orthographicSize { get; set; } = 5;

    /// <summary>The vertical angle of view in degrees.</summary>
    public float fieldOfView { get; set; } = 60;

    public float nearClipPlane { get; set; } = 0.3f;

    public float farClipPlane { get; set; } = 1000;

    public float depth { get; set; }

    /// <summary>One bit for each layer that it shows.</summary>
    public int cullingMask { get; set; } = -1;

    public CameraClearFlags clearFlags { get; set; } = CameraClearFlags.Skybox;

    public Color backgroundColor { get; set; } = new Color32(255, 233, 209, 255);

    /// <summary>The upper color of the sky.</summary>
    public Color skyColor { get; set; } = new Color32(191, 227, 255, 255);

    /// <summary>The texture to draw into; null for the window.</summary>
    public RenderTexture? targetTexture { get; set; }

    /// <summary>The part of the window or target texture that it fills, 0 to 1.</summary>
    public Rect rect { get; set; } = new(0, 0, 1, 1);

    /// <summary>
    /// The part of its view that an orthographic camera shows, enlarged to fill <see cref="rect"/>; it may reach beyond the view. The camera's position and
    /// <see cref="orthographicSize"/> stay those of the whole view.
    /// </summary>
    public Rect visiblePart { get; set; } = new(0, 0, 1, 1);

    /// <summary>How far <see cref="visiblePart"/> reaches beyond the view, in units: above 0 to the right and up, below 0 to the left and down.</summary>
    public Vector2 visiblePartOverhang => new(
        (Math.Min(0, visiblePart.xMin) + Math.Max(0, visiblePart.xMax - 1)) * 2 * orthographicSize * aspect,
        (Math.Min(0, visiblePart.yMin) + Math.Max(0, visiblePart.yMax - 1)) * 2 * orthographicSize);

    /// <summary>
    /// The position to set for following and shaking. An orthographic camera doesn't apply moves that are too small to be visible until they add up to
    /// more: while a camera doesn't move, its last frame can be reused.
    /// </summary>
    [NotCloned]
    public Vector3 exactPosition
    {
        get => transform.position + _pendingMove;
        set
        {
            if (!orthographic || IsMoveVisible((value - transform.position).magnitude))
            {
                transform.position = value;
            }
            _pendingMove = value - transform.position;
        }
    }

    /// <summary>Width divided by height. Until one is set, it is that of <see cref="pixelRect"/>.</summary>
    [NotCloned]
    public float aspect
    {
        get => _aspect > 0 ? _aspect : (float)pixelWidth / pixelHeight;
        set => _aspect = value;
    }

    public int pixelWidth => Math.Max(1, (int)MathF.Round(rect.width * TargetPixelSize.x));

    public int pixelHeight => Math.Max(1, (int)MathF.Round(rect.height * TargetPixelSize.y));

    public Rect pixelRect => new(rect.x * TargetPixelSize.x, rect.y * TargetPixelSize.y, pixelWidth, pixelHeight);

    /// <summary>The active camera with the tag "MainCamera".</summary>
    public static Camera? main
    {
        get
        {
            foreach (var camera in RenderModule.current.cameras)
            {
                if (camera.CompareTag("MainCamera"))
                {
                    return camera;
                }
            }
            return null;
        }
    }

    /// <summary>All active cameras, those with a lower depth first.</summary>
    public static Camera[] allCameras => [.. RenderModule.current.cameras];

    public static int allCamerasCount => RenderModule.current.cameras.Count;

    /// <summary>From world to camera space, where the camera looks along -z. In the space of its transform it looks along +z.</summary>
    public Matrix4x4 worldToCameraMatrix => GetViewMatrix(eye);

    public Matrix4x4 projectionMatrix => GetProjectionMatrix(nearClipPlane, farClipPlane);

    /// <summary>Whether a move of an orthographic camera's view, or of an edge of it, by this distance is visible.</summary>
    public bool IsMoveVisible(float distance) => distance * pixelHeight >= MinVisibleMove * 2 * GetHalfSize(0).y;

    public void ResetAspect() => _aspect = 0;

    /// <summary>x and y from 0 to 1, z the distance from the camera.</summary>
    public Vector3 WorldToViewportPoint(Vector3 position)
    {
        var local = Quaternion.Inverse(transform.rotation) * (position - eye);
        var half = GetHalfSize(local.z);
        return new Vector3(local.x / half.x / 2 + 0.5f, local.y / half.y / 2 + 0.5f, local.z);
    }

    public Vector3 ViewportToWorldPoint(Vector3 position)
    {
        var half = GetHalfSize(position.z);
        return eye
            + transform.rotation * new Vector3((position.x * 2 - 1) * half.x, (position.y * 2 - 1) * half.y, position.z);
    }

    /// <summary>Pixels from the lower left corner, and the distance from the camera.</summary>
    public Vector3 WorldToScreenPoint(Vector3 position) => ViewportToScreenPoint(WorldToViewportPoint(position));

    /// <summary>The point under a pixel, <c>position.z</c> away from the camera.</summary>
    public Vector3 ScreenToWorldPoint(Vector3 position) => ViewportToWorldPoint(ScreenToViewportPoint(position));

    public Vector3 ScreenToViewportPoint(Vector3 position)
    {
        var area = pixelRect;
        return new Vector3((position.x - area.x) / area.width, (position.y - area.y) / area.height, position.z);
    }

    public Vector3 ViewportToScreenPoint(Vector3 position)
    {
        var area = pixelRect;
        return new Vector3(area.x + position.x * area.width, area.y + position.y * area.height, position.z);
    }

    public Ray ScreenPointToRay(Vector3 position) => ViewportPointToRay(ScreenToViewportPoint(position));

    public Ray ViewportPointToRay(Vector3 position)
    {
        var start = ViewportToWorldPoint(new Vector3(position.x, position.y, nearClipPlane));
        var direction = orthographic ? transform.forward : start - transform.position;
        return new Ray(start, direction);
    }

    /// <summary>Draws at once, whether enabled or not; into the target texture when there is one.</summary>
    public void Render() => RenderModule.current.Render(this);

    /// <summary>The point from which the camera looks: for an orthographic camera the center of <see cref="visiblePart"/>.</summary>
    internal Vector3 eye
    {
        get
        {
            if (!orthographic)
            {
                return transform.position;
            }
            var offset = (visiblePart.center * 2 - Vector2.one) * orthographicSize;
            return transform.position + transform.rotation * new Vector3(offset.x * aspect, offset.y, 0);
        }
    }

    internal Matrix4x4 GetViewMatrix(Vector3 eye)
    {
        var view = Matrix4x4.TRS(eye, transform.rotation, Vector3.one).inverse;
        (view.m20, view.m21, view.m22, view.m23) = (-view.m20, -view.m21, -view.m22, -view.m23);
        return view;
    }

    internal Matrix4x4 GetProjectionMatrix(float near, float far)
    {
        if (!orthographic)
        {
            return Matrix4x4.Perspective(fieldOfView, aspect, near, far);
        }
        var half = GetHalfSize(0);
        return Matrix4x4.Ortho(-half.x, half.x, -half.y, half.y, near, far);
    }

    private protected override void OnActivated() => RenderModule.current.Add(this);

    private protected override void OnDeactivated() => RenderModule.current.Remove(this);

    private Vector2 TargetPixelSize => targetTexture == null ? new(Screen.width, Screen.height) : new(targetTexture.width, targetTexture.height);

    /// <summary>Half the size of what is visible at a distance.</summary>
    internal Vector2 GetHalfSize(float distance)
    {
        var half = orthographic ? orthographicSize * visiblePart.height : MathF.Tan(fieldOfView * Mathf.Deg2Rad / 2) * distance;
        return new Vector2(half * aspect, half);
    }
}
