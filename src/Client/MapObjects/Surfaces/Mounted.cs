using Client.Player;

namespace Client.MapObjects;

/// <summary>
/// A board that moves in its own way. What it is built into doesn't get in that way: it would hold the board for ever, or fight with its joint
/// until whoever stands there is shot out of the level.
/// </summary>
public sealed class Mounted : ScriptBehaviour
{
    /// <summary>What it only touches still stops it.</summary>
    private const float Touch = 0.01f;

    /// <summary>Where it goes from its place. What reaches only into the rest of it stays solid.</summary>
    public Vector3 way;

    /// <summary>What it leans against in its own piece: that goes on holding it.</summary>
    public Transform? support;

    // Before the first step in which it moves by itself. Until then, what is loose in a level may hang as still as what isn't.
    protected override void FixedUpdate()
    {
        if (GetComponent<Rigidbody>() is not { isKinematic: false })
        {
            return;
        }
        enabled = false;
        foreach (var board in GetComponentsInChildren<BoxCollider>())
        {
            var at = board.transform;
            var half = Vector3.Scale(board.size, at.lossyScale) / 2 - Touch * Vector3.one;
            foreach (var other in Physics.OverlapBox(at.TransformPoint(board.center) + way, half, at.rotation, ~CharacterLayers.Mask))
            {
                if (other.attachedRigidbody is null or { isKinematic: true } && other.transform != support)
                {
                    Physics.IgnoreCollision(board, other);
                }
            }
        }
    }
}
