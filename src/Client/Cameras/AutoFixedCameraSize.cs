namespace Client.Cameras;

/// <summary>Shows no less of a scene's width in narrow windows than in 16:9 ones.</summary>
[RequireComponent(typeof(Camera))]
public sealed class AutoFixedCameraSize : ScriptBehaviour
{
    /// <summary>Half the width of the view that levels are made for.</summary>
    private const float HalfWidth = 17.78f;

    private const float HalfHeight = 10;

    private Camera _camera = null!;
    private float _fittedAspect;
    private float _fieldOfView;
    private float _share = 1;

    /// <summary>The share of an ordinary level's width and height that an orthographic camera shows. Above 1, it also shows what is around the level.</summary>
    public float Share
    {
        get => _share;
        set
        {
            (_share, _fittedAspect) = (value, 0);
            if (_camera != null)
            {
                Update();
            }
        }
    }

    protected override void Start()
    {
        _camera = GetComponent<Camera>()!;
        _fieldOfView = _camera.fieldOfView;
        Update();
    }

    protected override void Update()
    {
        if (_fittedAspect == _camera.aspect)
        {
            return;
        }
        _fittedAspect = _camera.aspect;
        var halfHeight = HalfWidth / _camera.aspect;
        if (_camera.orthographic)
        {
            _camera.orthographicSize = Mathf.Clamp(halfHeight, HalfHeight, 100) * Share;
        }
        else
        {
            _camera.fieldOfView = _fieldOfView * halfHeight / HalfHeight;
        }
    }
}
