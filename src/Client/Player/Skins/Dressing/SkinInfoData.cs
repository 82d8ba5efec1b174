using Client.Data;

namespace Client.Player;

/// <summary>Where a part of a costume is attached to a character, in multiples of the body part's size.</summary>
/// <param name="Parent">The body part; any unknown name means the head.</param>
/// <param name="Name">The file of this part of a whole-body costume; empty for headgear.</param>
/// <param name="Rotation">Degrees.</param>
public sealed record SkinPlacement(string Parent, string Name, Vector3 Pos, Vector3 Rotation, Vector3 Scale);

/// <summary>Where headgear and the parts of festival costumes are attached. The measures suit the models in their files.</summary>
public static class SkinInfoData
{
    /// <summary>The set of placements that all costumes for festivals share.</summary>
    public const int FestivalSet = 21;

    private static readonly Dictionary<int, SkinPlacement> s_headPlacements = new()
    {
        [4] = new("linehead", "", new(0, 0, 0), new(0, 180, 0), new(6.8f, 6.8f, 6.8f)),
        [11] = new("head", "", new(0, 0.36f, -1), new(0, 270, 0), new(1.7f, 1.7f, 1.7f)),
        [14] = new("head", "", new(-0.39f, 0.74f, 0), new(0, 270, 0), new(1.5f, 1.5f, 1.5f)),
        [15] = new("head", "", new(0, 0.4889996f, -0.21f), new(0, 270, 0), new(1.7f, 1.7f, 1.7f)),
    };

    private static readonly SkinPlacement[] s_festival =
    [
        CreatePlacement("Head", "head_flare024", 0, -0.211f, 0.093f, 0.8f, 0.8f, 0.8f),
        CreatePlacement("Head", "head", 0, -0.2333323f, 0.09666601f, 3.333333f, 3.333333f, 3.333333f),
        CreatePlacement("Neck", "neck", 0, 0.0364995f, -0.05287886f, 5, 5, 5),
        CreatePlacement("Arm_Left", "polySurface55", 1, -7.794f, -0.03f, 3.3333f, 5, 5),
        CreatePlacement("Elbow_Left", "arm_d3", 2, -0.04405022f, 0.6009793f, 3.3333f, 5, 5),
        CreatePlacement("Elbow_Left", "polySurface58", 2, -7.794f, -0.03000021f, 3.3333f, 5, 5),
        CreatePlacement("Hand_Left", "hand3", 4, -0.02936681f, 0.4006529f, 5, 3.333333f, 3.333333f),
        CreatePlacement("Arm_Right", "polySurface56", -1, -7.749498f, -0.03000021f, -3.333333f, 5, 5),
        CreatePlacement("Elbow_Right", "arm_d4", -2, -0.04405022f, 0.6009793f, -3.333333f, 5, 5),
        CreatePlacement("Elbow_Right", "polySurface59", -2, -7.749498f, -0.03000021f, 3.333333f, 5, 5),
        CreatePlacement("Hand_Right", "hand4", -4, -0.02936681f, 0.4006529f, -5, 3.333333f, 3.333333f),
        CreatePlacement("Torso", "body", 0, -4.832998f, -0.02000014f, 3.333333f, 3.333333f, 3.333333f),
        CreatePlacement("Torso", "body2", 0, 0.1224621f, 0.451916f, 3.333333f, 3.333333f, 3.333333f),
        CreatePlacement("Hip", "polySurface38", 0, -3.832999f, -0.02000014f, 3.333333f, 3.333333f, 3.333333f),
        CreatePlacement("Hip", "polySurface54", 0, -3.833333f, -0.02000014f, 3.333333f, 3.333333f, 3.333333f),
        CreatePlacement("Hip", "polySurface61", 0, -3.833333f, -0.02000014f, 3.333333f, 3.333333f, 3.333333f),
        CreatePlacement("Leg_Left", "leg3", -0.07641472f, 0.07532299f, 0.01428366f, 10, 2.5f, 5),
        CreatePlacement("Knee_Left", "foot3", -0.1045591f, 0.08272266f, 0.0001430511f, 10, 2, 5),
        CreatePlacement("Leg_Right", "leg4", 0.07640518f, 0.07532299f, 0.01428366f, 10, 2.5f, -5),
        CreatePlacement("Knee_Right", "foot4", 0.1045497f, 0.08272266f, 0.0001430511f, 10, 2, -5) with { Rotation = new(0, 180, 0) },
    ];

    /// <summary>The size of a body part, by which the measures of its placements are multiplied.</summary>
    public static Vector3 GetPartSize(SkinPartType part) => part switch
    {
        SkinPartType.Neck => new(0.2f, 0.2f, 0.2f),
        SkinPartType.Arm_Left or SkinPartType.Arm_Right or SkinPartType.Elbow_Left or SkinPartType.Elbow_Right => new(0.3f, 0.2f, 0.2f),
        SkinPartType.Hand_Left or SkinPartType.Hand_Right => new(0.2f, 0.3f, 0.3f),
        SkinPartType.Leg_Left or SkinPartType.Leg_Right => new(0.1f, 0.4f, 0.2f),
        SkinPartType.Knee_Left or SkinPartType.Knee_Right => new(0.1f, 0.5f, 0.2f),
        _ => new(0.3f, 0.3f, 0.3f),
    };

    /// <summary>Null for headgear without a placement of its own, and for all other skins.</summary>
    public static SkinPlacement? FindHeadPlacement(int skinID) => s_headPlacements.GetValueOrDefault(skinID);

    /// <summary>The parts of a costume for the whole body; none if it doesn't exist.</summary>
    public static IReadOnlyList<SkinPlacement> GetPartSkinInfos(int setId) => setId == FestivalSet ? s_festival : [];

    private static SkinPlacement CreatePlacement(string parent, string name, float x, float y, float z, float width, float height, float depth) =>
        new(parent, name, new(x, y, z), Vector3.zero, new(width, height, depth));
}
