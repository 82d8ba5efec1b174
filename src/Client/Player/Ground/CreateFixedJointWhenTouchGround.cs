/*
 * Waits until the character is on the ground, then gets a fixed joint on the left knee, and
 * destroys that joint when the character dies.
 */
using Client.Core;

namespace Client.Player;

/// <summary>Pins a character of the tutorial to where it first stands, until it dies.</summary>
public sealed class CreateFixedJointWhenTouchGround : ScriptBehaviour
{
    private PlayerRootScript? _fighter;
    private bool _hasCreatedJoint;
    private FixedJoint? _joint;

    protected override void Start() => _fighter = GetComponent<PlayerRootScript>();

    protected override void Update()
    {
        if (_fighter == null)
        {
            return;
        }
        if (!_hasCreatedJoint)
        {
            if (_fighter.info.areOnTheTerrained && GetComponentInChildren<TagPlayerLeftKnee>(true) is { } knee)
            {
                _joint = knee.FetchComponent<FixedJoint>();
                // Stays true after death has destroyed the joint, so a revived character isn't
                // pinned again. While no knee is found it stays false, and the search repeats.
                _hasCreatedJoint = true;
            }
        }
        else if (_joint != null && _fighter.info.isNotAlive)
        {
            Destroy(_joint);
            _joint = null;
        }
    }
}
