/*
 * Copies only the target's z, which is the horizontal axis here, and keeps its own x and y.
 * LateUpdate runs after every Update, so it sees where the target moved in this frame.
 */
namespace Client.Presentation;

/// <summary>Follows its target horizontally, but stays at its own height.</summary>
public sealed class FollowX : ScriptBehaviour
{
    public Transform? target;
    public bool ignoreRotation = true;

    protected override void LateUpdate()
    {
        if (target == null)
        {
            return;
        }
        var own = transform.position;
        transform.position = new Vector3(own.x, own.y, target.position.z);
        if (!ignoreRotation)
        {
            transform.rotation = target.rotation;
        }
    }
}
