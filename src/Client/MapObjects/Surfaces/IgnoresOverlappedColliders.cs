using Client.Player;

namespace Client.MapObjects;

/// <summary>
/// A moving board that is built into a fixed object, like a seesaw or the planks of a bridge. It passes through that object: a collision would block
/// the board forever, or work against its joint until a fighter on the board is shot out of the level.
/// </summary>
public sealed class IgnoresOverlappedColliders : ScriptBehaviour
{
    /// <summary>Colliders that overlap the board by less than this still stop it.</summary>
    private const float TouchTolerance = 0.01f;

    /// <summary>The offset to where the board moves. The board passes only through fixed colliders that it would overlap there.</summary>
    public Vector3 way;

    /// <summary>The part of the same piece that the board leans against, and still collides with.</summary>
    public Transform? support;

    // Waits until the board moves by itself: before that, loose bodies may be kinematic like fixed ones.
    protected override void FixedUpdate()
    {
        if (GetComponent<Rigidbody>() is not { isKinematic: false })
        {
            return;
        }
        enabled = false;
        foreach (var board in GetComponentsInChildren<BoxCollider>())
        {
            var pose = board.transform;
            var halfSize = Vector3.Scale(board.size, pose.lossyScale) / 2 - TouchTolerance * Vector3.one;
            foreach (var other in Physics.OverlapBox(pose.TransformPoint(board.center) + way, halfSize, pose.rotation, ~CharacterLayers.Mask))
            {
                if (other.attachedRigidbody is null or { isKinematic: true } && other.transform != support)
                {
                    Physics.IgnoreCollision(board, other);
                }
            }
        }
    }
}
