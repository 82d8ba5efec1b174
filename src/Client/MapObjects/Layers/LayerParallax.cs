namespace Client.MapObjects;

/// <summary>Passes the camera's movement on to the layers of a level, so that far ones seem to move less.</summary>
/// <remarks>Runs after the cameras have moved, and uses the positions from which they will draw: with other positions the layers would jitter.</remarks>
[ExecutionOrder(1)]
public sealed class LayerParallax : ScriptBehaviour
{
    private LayerMgr? _layers;
    private Vector3 _lastEye;

    protected override void Start() => (_layers, _lastEye) = (GetComponent<EditorSerializeObjectsRoot>()?.Layers, Eye);

    protected override void LateUpdate()
    {
        var now = Eye;
        if (now != _lastEye)
        {
            _layers?.OnCameraMove(now - _lastEye);
            _lastEye = now;
        }
    }

    private Vector3 Eye => Camera.main is { } camera ? camera.transform.drawnPosition : _lastEye;
}
