/*
 * Gives each of these character parts its own sealed type, whose only work is to pass one fixed
 * SkinPartType value to the SkinPart base constructor.
 */
using Client.Data;

namespace Client.Player;

public sealed class SkinPartArmRight() : SkinPart(SkinPartType.Arm_Right);

public sealed class SkinPartElbowRight() : SkinPart(SkinPartType.Elbow_Right);

public sealed class SkinPartHandRight() : SkinPart(SkinPartType.Hand_Right);

public sealed class SkinPartLegRight() : SkinPart(SkinPartType.Leg_Right);

public sealed class SkinPartKneeRight() : SkinPart(SkinPartType.Knee_Right);

public sealed class SkinPartEffect() : SkinPart(SkinPartType.EffectHolder);
