using Client.Data;

namespace Client.Player;

// A type for each body part. A pair has one file; the right piece is mirrored.

public sealed class SkinPartHead() : SkinPart(SkinPartType.Head)
{
    public const float UsualOffset = 0.7f;

    /// <summary>How far it reaches above the middle of the head; crown and name keep clear of it.</summary>
    public float offset = UsualOffset;

    /// <summary>The crown and the name that it has lifted. Figures in menus have none.</summary>
    private CharacterMiscSet? _above;

    public override void ResumeOriginBody()
    {
        base.ResumeOriginBody();
        _above.Alive()?.SetOffset(UsualOffset);
    }

    protected override void Start()
    {
        _above = Wearer?.GetComponentInChildren<CharacterMiscSet>(true);
        _above.Alive()?.SetOffset(offset);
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
