using Client.Core;

namespace Client.Player;

/// <summary>Pins a character of the tutorial to the place where it first stands, until it dies.</summary>
public sealed class CreateFixedJointWhenTouchGround : ScriptBehaviour
{
    private PlayerRootScript? _controller;
    private bool _hasCreateFixedJoint;
    private FixedJoint? _joint;

    protected override void Start() => _controller = GetComponent<PlayerRootScript>();

    protected override void Update()
    {
        if (_controller == null)
        {
            return;
        }
        if (!_hasCreateFixedJoint)
        {
            if (_controller.info.areOnTheTerrained && GetComponentInChildren<TagPlayerLeftKnee>(true) is { } knee)
            {
                _joint = knee.FetchComponent<FixedJoint>();
                _hasCreateFixedJoint = true;
            }
        }
        else if (_joint != null && _controller.info.isNotAlive)
        {
            Destroy(_joint);
            _joint = null;
        }
    }
}
