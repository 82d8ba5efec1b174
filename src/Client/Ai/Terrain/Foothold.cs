namespace Client.AI;

/// <summary>A place where a fighter can stand.</summary>
public readonly record struct Foothold(int Column, float Height);
