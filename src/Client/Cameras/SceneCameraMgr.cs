using Client.Core;

namespace Client.Cameras;

/// <summary>Switches the cameras of the loaded scene on and off.</summary>
public sealed class SceneCameraMgr : TUSingleton<SceneCameraMgr>
{
    private SceneCameraCtrl? _cameraCtrl;
    private bool _isDisabled;

    public void SetCamerasState(bool value)
    {
        _isDisabled = !value;
        if (_cameraCtrl != null)
        {
            _cameraCtrl.SetCameraEnable(value);
        }
    }

    /// <summary>
    /// Ignores the cameras of scenes that were added to the active one, unless there are no others. While the cameras are switched off, as under a
    /// full-screen panel, new ones are switched off, too.
    /// </summary>
    internal void Register(SceneCameraCtrl cameras)
    {
        if (_cameraCtrl != null && cameras.gameObject.scene != SceneManager.activeScene)
        {
            return;
        }
        _cameraCtrl = cameras;
        if (_isDisabled)
        {
            cameras.SetCameraEnable(false);
        }
    }

    protected override void Awake()
    {
        base.Awake();
        DontDestroyOnLoad(gameObject);
    }
}
