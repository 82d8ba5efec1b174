using Client.Core;

namespace Client.Cameras;

/// <summary>Knows a scene's cameras, and can switch them off while a panel covers the whole screen.</summary>
public sealed class SceneCameraCtrl : SceneSingleton<SceneCameraCtrl>
{
    private readonly Dictionary<Camera, int> _cullingMasks = [];
    private Camera? _mainCamera;

    public Camera[] sceneCameras { get; set; } = [];

    public Camera? MainCamera
    {
        get
        {
            if (_mainCamera == null)
            {
                _mainCamera = Camera.main;
            }
            return _mainCamera.Alive();
        }
    }

    /// <summary>True lets each camera draw the layers that it drew at first, false none.</summary>
    public void SetCameraEnable(bool value)
    {
        foreach (var (camera, mask) in _cullingMasks)
        {
            if (camera != null)
            {
                camera.cullingMask = value ? mask : 0;
            }
        }
    }

    protected override void Start()
    {
        foreach (var camera in sceneCameras)
        {
            if (camera != null)
            {
                _cullingMasks[camera] = camera.cullingMask;
                _mainCamera = camera.CompareTag("MainCamera") ? camera : _mainCamera;
            }
        }
        SceneCameraMgr.Singleton.Register(this);
    }
}
