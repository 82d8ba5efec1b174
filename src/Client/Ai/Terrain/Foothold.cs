namespace Client.Ai;

/// <summary>A place where a fighter can stand.</summary>
public readonly record struct Foothold(int Column, float Height);
