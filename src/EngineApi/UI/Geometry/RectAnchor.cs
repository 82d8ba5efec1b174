namespace EngineApi;

/// <summary>The sides of its parent that a rectangle holds on to.</summary>
[Flags]
public enum RectAnchor
{
    Center = 0,
    Left = 1,
    Right = 2,
    Bottom = 4,
    Top = 8,
    Stretch = Left | Right | Bottom | Top,
}
