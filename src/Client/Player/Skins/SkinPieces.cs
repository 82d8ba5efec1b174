using Client.Data;

namespace Client.Player;

// A piece for each place of the body. Of a pair there is one file; the right one is mirrored.

public sealed class SkinPartHead() : SkinPart(SkinPartType.Head)
{
    public const float UsualOffset = 0.7f;

    /// <summary>How far it reaches above the middle of the head; crown and name keep clear of it.</summary>
    public float offset = UsualOffset;

    protected override void Start()
    {
        // Figures in menus have nothing above their heads.
        Wearer?.GetComponentInChildren<CharacterMiscSet>(true)?.SetOffset(offset);
        CheckOverride();
    }
}

public sealed class SkinPartNeck() : SkinPart(SkinPartType.Neck);

public sealed class SkinPartTorso() : SkinPart(SkinPartType.Torso);

public sealed class SkinPartHip() : SkinPart(SkinPartType.Hip);

public sealed class SkinPartArmLeft() : SkinPart(SkinPartType.Arm_Left);

[Spare]
public sealed class SkinPartArmRight() : SkinPart(SkinPartType.Arm_Right);

public sealed class SkinPartElbowLeft() : SkinPart(SkinPartType.Elbow_Left);

[Spare]
public sealed class SkinPartElbowRight() : SkinPart(SkinPartType.Elbow_Right);

public sealed class SkinPartHandLeft() : SkinPart(SkinPartType.Hand_Left);

[Spare]
public sealed class SkinPartHandRight() : SkinPart(SkinPartType.Hand_Right);

public sealed class SkinPartLegLeft() : SkinPart(SkinPartType.Leg_Left);

[Spare]
public sealed class SkinPartLegRight() : SkinPart(SkinPartType.Leg_Right);

public sealed class SkinPartKneeLeft() : SkinPart(SkinPartType.Knee_Left);

[Spare]
public sealed class SkinPartKneeRight() : SkinPart(SkinPartType.Knee_Right);

[Spare]
public sealed class SkinPartEffect() : SkinPart(SkinPartType.EffectHolder);
