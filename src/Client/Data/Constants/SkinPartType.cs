namespace Client.Data;

/// <summary>The kinds of skin parts. A part that fits both sides has a kind without a side, such as <see cref="SkinPartType.Hand"/>.</summary>
public enum SkinPartType
{
    None = 0,
    Arm_Left = 1,
    Arm_Right = 2,
    Elbow_Left = 3,
    Elbow_Right = 4,
    Hand_Left = 5,
    Hand_Right = 6,
    Head = 7,
    Hip = 8,
    Knee_Left = 9,
    Knee_Right = 10,
    Leg_Left = 11,
    Leg_Right = 12,
    Neck = 13,
    Torso = 14,

    /// <summary>An effect that belongs to an outfit, not a part of the body.</summary>
    EffectHolder = 15,
    Hand = 16,
    Arm = 17,
    Elbow = 18,
    Knee = 19,
    Leg = 20,
    Max = 21,
}
