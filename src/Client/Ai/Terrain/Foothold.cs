namespace Client.Ai;

/// <summary>A position where a fighter can stand.</summary>
public readonly record struct Foothold(int Column, float Height);
