namespace EngineApi.UI;

/// <summary>An outline around the graphic, made of copies shifted in all directions. Texts draw it themselves, with bolder letters.</summary>
public class Outline : Shadow
{
    private const float Diagonal = 0.7071f;

    private static readonly Vector2[] s_directions =
    [
        new(1, 0), new(Diagonal, Diagonal), new(0, 1), new(-Diagonal, Diagonal),
        new(-1, 0), new(-Diagonal, -Diagonal), new(0, -1), new(Diagonal, -Diagonal),
    ];

    internal Color32 GetOutlineColor(Color32 color) =>
        effectColor with { a = useGraphicAlpha ? effectColor.a * color.a / 255f : effectColor.a };

    public override void ModifyMesh(VertexHelper vh)
    {
        if (!IsActive() || graphic is Text)
        {
            return;
        }
        // The outline's copies aren't copied again: the original triangles stay last in the list, since each copy is inserted before them.
        var ownIndexCount = vh.currentIndexCount;
        foreach (var direction in s_directions)
        {
            vh.AddBehind(vh.currentIndexCount - ownIndexCount, Vector2.Scale(direction, effectDistance), effectColor, useGraphicAlpha);
        }
    }
}
