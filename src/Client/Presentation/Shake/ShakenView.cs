namespace Client.Presentation;

/// <summary>Shakes a camera that is placed by its parent.</summary>
public sealed class ShakenView : ScriptBehaviour
{
    private Camera _camera = null!;

    protected override void Awake() => _camera = GetComponent<Camera>()!;

    protected override void LateUpdate() => _camera.exactPosition = transform.parent!.position + ScreenShocker.Offset;
}
