namespace Client.Player;

/// <summary>Stores how a new character stands, and can bring them back to that pose from any other.</summary>
public sealed class RestPose : ScriptBehaviour
{
    /// <summary>About the distance from the joint to the middle of an upper arm or a thigh.</summary>
    private const float HalfLimb = 0.15f;

    /// <summary>How far a limb points to the side for each unit up or down.</summary>
    private const float ArmSpread = 0.8f;
    private const float LegSpread = 0.35f;

    /// <summary>At rest a character looks along the level; this turns them towards the camera, though not quite.</summary>
    private static readonly Quaternion s_viewerRotation = Quaternion.Euler(0, -75, 0);

    /// <summary>The distance from the middle of a lower leg to the sole.</summary>
    private const float SoleOffset = 0.25f;

    private BodyPose[] _rest = [];

    /// <summary>A body's position relative to the hip, and its rotation.</summary>
    private readonly record struct BodyPose(Vector3 Offset, Quaternion Rotation);

    /// <summary>Returns a function that moves the character from the current pose (0) to the upright one (1), with the hip at a given position.</summary>
    public Action<float, Vector3> CreateStandUpMotion() => CreateMotion(_rest);

    /// <summary>Like <see cref="CreateStandUpMotion"/>, to a pose with arms and legs flung wide, facing the camera.</summary>
    public Action<float, Vector3> CreateLeapMotion()
    {
        var pose = (BodyPose[])_rest.Clone();
        // At rest the arms point to the sides.
        TurnLimb(pose, PlayerRigidbodiesRoot.Type.AL, 3, Vector3.left, new Vector3(-ArmSpread, 1, 0));
        TurnLimb(pose, PlayerRigidbodiesRoot.Type.AR, 3, Vector3.right, new Vector3(ArmSpread, 1, 0));
        TurnLimb(pose, PlayerRigidbodiesRoot.Type.LL, 2, Vector3.down, new Vector3(-LegSpread, -1, 0));
        TurnLimb(pose, PlayerRigidbodiesRoot.Type.LR, 2, Vector3.down, new Vector3(LegSpread, -1, 0));
        return CreateMotion(Array.ConvertAll(pose, static part => new BodyPose(s_viewerRotation * part.Offset, s_viewerRotation * part.Rotation)));
    }

    /// <summary>The position of the hip when the character stands at a point of the ground.</summary>
    public Vector3 GetHipPosition(Vector3 ground) => ground + Vector3.up * (SoleOffset - GetLowestOffset(_rest));

    /// <summary>Puts the character upright on the spot at once, without any speed.</summary>
    public void StandUp()
    {
        var fighter = GetComponent<PlayerRootScript>()!;
        var position = fighter.hipRig.position;
        // The hip of a character who was lying has to rise to make room for the legs.
        var lowestY = position.y + GetLowestOffset(ReadPose(fighter));
        CreateStandUpMotion()(1, new Vector3(0, Math.Max(position.y, lowestY - GetLowestOffset(_rest)), position.z));
        foreach (var body in fighter.allRigidbodies)
        {
            body.velocity = body.angularVelocity = Vector3.zero;
        }
    }

    protected override void Awake() => _rest = ReadPose(GetComponent<PlayerRootScript>()!);

    /// <summary>Turns a limb that consists of several bodies as a whole about its joint.</summary>
    private static void TurnLimb(BodyPose[] pose, PlayerRigidbodiesRoot.Type first, int count, Vector3 from, Vector3 to)
    {
        var turn = Quaternion.FromToRotation(from, to);
        var joint = pose[(int)first].Offset - from * HalfLimb;
        for (var i = (int)first; i < (int)first + count; i++)
        {
            pose[i] = new BodyPose(joint + turn * (pose[i].Offset - joint), turn * pose[i].Rotation);
        }
    }

    private Action<float, Vector3> CreateMotion(BodyPose[] pose)
    {
        var fighter = GetComponent<PlayerRootScript>()!;
        var startPose = ReadPose(fighter);
        return (progress, hip) =>
        {
            for (var i = 0; i < startPose.Length && fighter != null; i++)
            {
                var body = fighter.allRigidbodies[i];
                body.position = hip + Vector3.Lerp(startPose[i].Offset, pose[i].Offset, progress);
                body.rotation = Quaternion.Slerp(startPose[i].Rotation, pose[i].Rotation, progress);
            }
        };
    }

    private static float GetLowestOffset(BodyPose[] pose) => pose.Min(static part => part.Offset.y);

    private static BodyPose[] ReadPose(PlayerRootScript fighter)
    {
        var hip = fighter.hipRig.position;
        return Array.ConvertAll(fighter.allRigidbodies, body => new BodyPose(body.position - hip, body.rotation));
    }
}
