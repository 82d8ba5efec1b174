using System.Collections;
using Client.Multiplayer;

namespace Client.Player;

/// <summary>On the host, joins the rigid bodies of its object and its children into a chain.</summary>
public sealed class AttachConfigurableJoint : ScriptBehaviour
{
    /// <summary>The index of the first body that is joined to the one before it.</summary>
    public int startIndex = 1;

    /// <summary>One past the index of the last one; -1 for all.</summary>
    public int length = -1;

    /// <summary>For all axes.</summary>
    public ConfigurableJointMotion motion = ConfigurableJointMotion.Locked;

    public JointProjectionMode mode = JointProjectionMode.PositionAndRotation;

    /// <summary>Lifts the first child a little for one frame, so that the chain starts to move.</summary>
    public bool isAutomatic;

    [NotCloned]
    public ConfigurableJoint[] mConfigurableJoints = [];

    protected override void Start()
    {
        if (!IBattleConnection.Live.IsHost)
        {
            return;
        }
        var bodies = GetComponentsInChildren<Rigidbody>();
        var end = length == -1 ? bodies.Length : length;
        if (startIndex < 1 || end > bodies.Length)
        {
            Debug.LogError($"{name} can't join bodies {startIndex} to {end - 1} to those before them: it has bodies 0 to {bodies.Length - 1}.", this);
            return;
        }
        mConfigurableJoints = [.. Enumerable.Range(startIndex, Math.Max(0, end - startIndex)).Select(i => Tie(bodies[i], bodies[i - 1]))];
        if (isAutomatic && transform.childCount > 0)
        {
            StartCoroutine(NudgeFirst(transform.GetChild(0)));
        }
    }

    private ConfigurableJoint Tie(Rigidbody body, Rigidbody before)
    {
        var joint = body.gameObject.AddComponent<ConfigurableJoint>();
        joint.xMotion = joint.yMotion = joint.zMotion = motion;
        joint.angularXMotion = joint.angularYMotion = joint.angularZMotion = motion;
        joint.projectionMode = mode;
        joint.connectedBody = before;
        return joint;
    }

    private static IEnumerator NudgeFirst(Transform first)
    {
        var position = first.position;
        first.position = position + new Vector3(0, 0.1f, 0);
        yield return null;
        first.position = position;
    }
}
