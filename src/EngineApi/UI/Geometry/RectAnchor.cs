namespace EngineApi;

/// <summary>The sides of the parent to which a rectangle is anchored.</summary>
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
