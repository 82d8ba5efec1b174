namespace EngineApi;

/// <summary>How many bones may move a vertex. Only scripts use it: characters here are made of separate parts.</summary>
public enum BlendWeights
{
    OneBone = 1,
    TwoBones = 2,
    FourBones = 4,
}
