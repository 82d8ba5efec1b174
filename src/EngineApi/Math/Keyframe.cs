namespace EngineApi;

/// <summary>A point of a curve with its slopes; an infinite slope between two keys holds the first one's value.</summary>
public readonly record struct Keyframe(float time, float value, float inTangent = 0, float outTangent = 0);
