namespace Client.Presentation;

/// <summary>A part of the snake robot's body.</summary>
public sealed class FollowSnakeBody : ScriptBehaviour
{
    internal const float Depth = 2;

    public Transform? target;
    public float offsetY;

    protected override void Update()
    {
        if (target != null)
        {
            transform.position = new Vector3(Depth, target.position.y + offsetY, target.position.z);
            transform.localRotation = Quaternion.Euler(0, 90, 0);
        }
    }
}

/// <summary>The snake robot's head, which has the rotation of its target.</summary>
public sealed class FollowSnakeHead : ScriptBehaviour
{
    public Transform? target;
    public float offsetY;

    protected override void Update()
    {
        if (target != null)
        {
            transform.position = new Vector3(FollowSnakeBody.Depth, target.position.y + offsetY, target.position.z);
            transform.rotation = target.rotation;
        }
    }
}
