using Client.Core;

namespace Client.Presentation;

/// <summary>Knows a scene's cameras and can close their eyes while a panel covers the whole screen.</summary>
public sealed class SceneCameraCtrl : SceneSingleton<SceneCameraCtrl>
{
    private readonly Dictionary<Camera, int> cameraDict = [];
    private Camera? m_MainCamera;

    public Camera[] sceneCameras { get; set; } = [];

    public Camera? MainCamera
    {
        get
        {
            if (m_MainCamera == null)
            {
                m_MainCamera = Camera.main;
            }
            return m_MainCamera == null ? null : m_MainCamera;
        }
    }

    /// <summary>True shows the layers that each camera had at its start.</summary>
    public void SetCameraEnable(bool value)
    {
        foreach (var (camera, mask) in cameraDict)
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
                cameraDict[camera] = camera.cullingMask;
                m_MainCamera = camera.CompareTag("MainCamera") ? camera : m_MainCamera;
            }
        }
        SceneCameraMgr.Singleton.Register(this);
    }
}
