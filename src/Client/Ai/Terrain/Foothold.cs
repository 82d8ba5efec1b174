namespace Client.Ai;

/// <summary>A position where a fighter can stand: a column of the <see cref="NavigationGrid"/>, and the height of the ground there.</summary>
public readonly record struct Foothold(int Column, float Height);
