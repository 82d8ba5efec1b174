/*
 * Ties the first fighter who touches the plate to it by hip and knees, then reports to
 * GameMapEditorEntry, which accepts only the first plate chosen and loads its Scene after the
 * animation.
 */
using Client.Player;

namespace Client.Modes;

/// <summary>A plate that holds the first fighter who touches it, and takes them to another scene.</summary>
public sealed class GameMapEditorEntryTicker : ScriptBehaviour, IPortal
{
    private bool _isTouched;

    public string Scene = "";

    /// <summary>Glows once the plate has been chosen.</summary>
    public GameObject? Circle;

    public void Enter() => GameMapEditorEntry.ins?.Choose(this);

    protected override void OnCollisionEnter(Collision collision)
    {
        // Searches from the root, since the collider that hits may belong to any limb.
        if (_isTouched || collision.transform.root.GetComponent<PlayerRootScript>() is not { } fighter)
        {
            return;
        }
        _isTouched = true;
        Bind(fighter.GetComponentInChildren<TagPlayerHip>(true));
        Bind(fighter.GetComponentInChildren<TagPlayerLeftKnee>(true));
        Bind(fighter.GetComponentInChildren<TagPlayerRightKnee>(true));
        Enter();
    }

    private void Bind(Component? part)
    {
        // A part that is missing or has no rigidbody is skipped; the others are still bound.
        if (part?.GetComponent<Rigidbody>() is not { } body)
        {
            return;
        }
        var joint = gameObject.AddComponent<ConfigurableJoint>();
        joint.xMotion = joint.yMotion = joint.zMotion = ConfigurableJointMotion.Locked;
        joint.angularXMotion = joint.angularYMotion = joint.angularZMotion = ConfigurableJointMotion.Limited;
        joint.projectionMode = JointProjectionMode.PositionAndRotation;
        // Anchors are in the plate's local space, so the body's world position is converted.
        joint.anchor = transform.InverseTransformPoint(body.transform.position);
        joint.connectedBody = body;
    }
}
