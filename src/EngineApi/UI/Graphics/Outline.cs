namespace EngineApi.UI;

/// <summary>An edge around the graphic, made of copies to all sides. Texts draw it themselves, with fatter letters.</summary>
public class Outline : Shadow
{
    private const float Diagonal = 0.7071f;

    private static readonly Vector2[] s_directions =
    [
        new(1, 0), new(Diagonal, Diagonal), new(0, 1), new(-Diagonal, Diagonal),
        new(-1, 0), new(-Diagonal, -Diagonal), new(0, -1), new(Diagonal, -Diagonal),
    ];

    internal Color32 ColorBehind(Color32 color) =>
        effectColor with { a = useGraphicAlpha ? effectColor.a * color.a / 255f : effectColor.a };

    public override void ModifyMesh(VertexHelper vh)
    {
        if (!IsActive() || graphic is Text)
        {
            return;
        }
        // Each copy is made of the graphic alone, which the copies before have pushed back.
        var ownTriangles = vh.currentIndexCount;
        foreach (var direction in s_directions)
        {
            vh.AddBehind(vh.currentIndexCount - ownTriangles, Vector2.Scale(direction, effectDistance), effectColor, useGraphicAlpha);
        }
    }
}
