using Client.Data;

namespace Client.Ui;

/// <summary>
/// Gives its canvas a camera of its own, above those of the scene, so that panels can contain effects and 3D objects. It draws only the UI layer, from
/// which <see cref="PanelStack"/> removes covered panels. A unit of its world is a pixel, counted from the lower left corner.
/// </summary>
[RequireComponent(typeof(Canvas))]
[ExecutionOrder(-2000)]
public sealed class UICamera : ScriptBehaviour
{
    private const float DepthRange = 1000;

    private Camera _camera = null!;

    /// <summary>A canvas with a higher depth is drawn above the others, and gets touches first.</summary>
    public float depth = 100;

    protected override void Awake()
    {
        var cameraObject = new GameObject("UICamera");
        DontDestroyOnLoad(cameraObject);
        _camera = cameraObject.AddComponent<Camera>();
        (_camera.orthographic, _camera.farClipPlane) = (true, 2 * DepthRange);
        (_camera.clearFlags, _camera.depth, _camera.cullingMask) = (CameraClearFlags.Depth, depth, 1 << ConstLayers.UI);
        Fit();
        var canvas = GetComponent<Canvas>()!;
        (canvas.planeDistance, canvas.worldCamera, canvas.renderMode) = (DepthRange, _camera, RenderMode.ScreenSpaceCamera);
    }

    protected override void Update() => Fit();

    protected override void OnDestroy() => Destroy(_camera.gameObject);

    private void Fit()
    {
        _camera.orthographicSize = Screen.height / 2f;
        _camera.transform.position = new Vector3(Screen.width / 2f, Screen.height / 2f, -DepthRange);
    }
}
