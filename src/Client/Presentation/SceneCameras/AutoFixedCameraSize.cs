namespace Client.Presentation;

/// <summary>Lets narrow screens see as much of a level's width as wide ones.</summary>
[RequireComponent(typeof(Camera))]
public sealed class AutoFixedCameraSize : ScriptBehaviour
{
    /// <summary>Half the width of the view that levels are made for.</summary>
    private const float HalfWidth = 17.78f;

    private const float HalfHeight = 10;

    protected override void Start()
    {
        var camera = GetComponent<Camera>()!;
        var size = HalfWidth / camera.aspect;
        if (camera.orthographic)
        {
            camera.orthographicSize = Mathf.Clamp(size, HalfHeight, 100);
        }
        else
        {
            camera.fieldOfView *= size / HalfHeight;
        }
    }
}
