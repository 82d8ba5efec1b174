using Client.Data;

namespace Client.Player;

// A component for the garments of each body part; elbow and knee are the forearm and the lower leg. Arms and legs have files only for the left side: the
// right side wears the same ones, rotated by 180 degrees on the arms.

public sealed class SkinPartHead() : SkinPart(SkinPartType.Head)
{
    public const float DefaultOffset = 0.7f;

    /// <summary>How far the garment reaches above the middle of the head; crown and name keep clear of it.</summary>
    public float offset = DefaultOffset;

    /// <summary>The crown and the name above the head, which this garment lifts. Figures in menus have none.</summary>
    private CharacterMiscSet? _overhead;

    public override void ResumeOriginBody()
    {
        base.ResumeOriginBody();
        _overhead.Alive()?.SetOffset(DefaultOffset);
    }

    protected override void Start()
    {
        _overhead = Wearer?.GetComponentInChildren<CharacterMiscSet>(true);
        _overhead.Alive()?.SetOffset(offset);
        CheckOverride();
    }
}

public sealed class SkinPartNeck() : SkinPart(SkinPartType.Neck);
public sealed class SkinPartTorso() : SkinPart(SkinPartType.Torso);
public sealed class SkinPartHip() : SkinPart(SkinPartType.Hip);
public sealed class SkinPartArmLeft() : SkinPart(SkinPartType.Arm_Left);
public sealed class SkinPartElbowLeft() : SkinPart(SkinPartType.Elbow_Left);
public sealed class SkinPartHandLeft() : SkinPart(SkinPartType.Hand_Left);
public sealed class SkinPartLegLeft() : SkinPart(SkinPartType.Leg_Left);
public sealed class SkinPartKneeLeft() : SkinPart(SkinPartType.Knee_Left);
