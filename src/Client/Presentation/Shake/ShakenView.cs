namespace Client.Presentation;

/// <summary>On a camera that is placed by its parent: shakes it.</summary>
public sealed class ShakenView : ScriptBehaviour
{
    private Camera _camera = null!;

    protected override void Awake() => _camera = GetComponent<Camera>()!;

    protected override void LateUpdate() => _camera.place = transform.parent!.position + ScreenShocker.Offset;
}
