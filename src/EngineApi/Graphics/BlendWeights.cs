namespace EngineApi;

/// <summary>How many bones may pull at a corner of a skin. Figures here are made of parts, so only scripts know it.</summary>
public enum BlendWeights
{
    OneBone = 1,
    TwoBones = 2,
    FourBones = 4,
}
