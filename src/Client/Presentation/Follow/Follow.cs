using Client.Maps;

namespace Client.Presentation;

/// <summary>Moves its object, such as a battle camera, along with another one, to the sides and in height.</summary>
public sealed class Follow : ScriptBehaviour
{
    /// <summary>Seconds in which a camera would reach its target if it kept its current speed.</summary>
    private const float GlideTime = 0.4f;

    public Transform? target;

    /// <summary>When false, the object turns with its target.</summary>
    public bool ignoreRotation = true;

    /// <summary>Height above the target.</summary>
    public float y;

    public float offset_z;
    public float offset_y;

    /// <summary>Returns the level's edges. If set, the camera glides and stays within them; while they are null, it stands still.</summary>
    [NotCloned] public Func<LevelEdges?>? Edges { get; set; }

    public void SetOffset(float z, float y) => (offset_z, offset_y) = (z, y);

    public void SetEnable(bool isEnable) => enabled = isEnable;

    protected override void LateUpdate()
    {
        if (target == null)
        {
            return;
        }
        // Without gliding, the object is drawn between its last two poses, like the body that it follows. Gliding moves it in each frame anyway.
        transform.isSmoothed = target.isSmoothed && Edges is null;
        var camera = GetComponent<Camera>();
        var here = camera?.exactPosition ?? transform.position;
        var wanted = new Vector3(here.x, target.position.y + y + offset_y, target.position.z + offset_z);
        if (Edges is not null)
        {
            if (Edges() is not { } edges)
            {
                return;
            }
            wanted = camera is { orthographic: true } ? edges.Clamp(wanted, camera) : wanted;
            wanted = Vector3.Lerp(here, wanted, Time.deltaTime / GlideTime);
        }
        if (camera is null)
        {
            transform.position = wanted;
        }
        else
        {
            camera.exactPosition = wanted;
        }
        if (!ignoreRotation)
        {
            transform.rotation = target.rotation;
        }
    }
}
