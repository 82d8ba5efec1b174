namespace Client.MapObjects;

/// <summary>Moves back and forth between obstacles, not at random. Each client simulates it by itself.</summary>
public sealed class TangYuanMoveRandom : ScriptBehaviour
{
    /// <summary>A shorter step than this means that something was in its way.</summary>
    private const float MinStep = 0.1f;

    /// <summary>Units per physics step. At obstacles, z changes its sign.</summary>
    public Vector3 Dir;

    private Vector3 _lastPos;

    protected override void FixedUpdate()
    {
        if ((transform.position - _lastPos).magnitude < MinStep)
        {
            Dir.z = -Dir.z;
        }
        _lastPos = transform.position;
        transform.position += Dir;
    }
}
