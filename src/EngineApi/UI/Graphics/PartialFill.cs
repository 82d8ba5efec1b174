namespace EngineApi.UI;

/// <summary>The visible part of a filled image, such as a progress bar or a clock.</summary>
internal readonly record struct PartialFill(Image.FillMethod Method, int Origin, bool Clockwise, float Amount)
{
    private const float Quarter = MathF.PI / 2;

    public void Fill(VertexHelper vh, Rect area, Rect uv, Color32 color)
    {
        if (Amount <= 0)
        {
            return;
        }
        switch (Method)
        {
            case Image.FillMethod.Horizontal:
                vh.AddQuad(GetFilledPart(area, 0), GetFilledPart(uv, 0), color);
                break;
            case Image.FillMethod.Vertical:
                vh.AddQuad(GetFilledPart(area, 1), GetFilledPart(uv, 1), color);
                break;
            default:
                FillRadial(vh, area, uv, color);
                break;
        }
    }

    private Rect GetFilledPart(Rect rect, int axis)
    {
        var (position, size) = (rect.position, rect.size);
        position[axis] += Origin == 1 ? size[axis] * (1 - Amount) : 0;
        size[axis] *= Amount;
        return new Rect(position, size);
    }

    /// <summary>
    /// Fills the sector that a clock hand around the pivot has passed. The angles are those of a square that is then stretched, so that the hand passes the
    /// corners at equal intervals, whatever the rectangle's shape.
    /// </summary>
    private void FillRadial(VertexHelper vh, Rect area, Rect uv, Color32 color)
    {
        // The scale is the rectangle's size divided by the pivot's distance to the farther edge. Quarters count counterclockwise from the upper right.
        var (pivot, scale, firstQuarter, quarters) = Method switch
        {
            Image.FillMethod.Radial90 => Origin switch
            {
                1 => (new Vector2(0, 1), Vector2.one, 3, 1),
                2 => (new Vector2(1, 1), Vector2.one, 2, 1),
                3 => (new Vector2(1, 0), Vector2.one, 1, 1),
                _ => (new Vector2(0, 0), Vector2.one, 0, 1),
            },
            Image.FillMethod.Radial180 => Origin switch
            {
                1 => (new Vector2(0, 0.5f), new Vector2(1, 2), 3, 2),
                2 => (new Vector2(0.5f, 1), new Vector2(2, 1), 2, 2),
                3 => (new Vector2(1, 0.5f), new Vector2(1, 2), 1, 2),
                _ => (new Vector2(0.5f, 0), new Vector2(2, 1), 0, 2),
            },
            _ => (new Vector2(0.5f, 0.5f), new Vector2(2, 2), Origin switch { 1 => 0, 2 => 1, 3 => 2, _ => 3 }, 4),
        };
        var fullAngle = quarters * Quarter;
        var from = firstQuarter * Quarter + (Clockwise ? fullAngle * (1 - Amount) : 0);
        var to = from + fullAngle * Amount;
        for (var i = firstQuarter; i < firstQuarter + quarters; i++)
        {
            var (a, b) = (Math.Max(from, i * Quarter), Math.Min(to, (i + 1) * Quarter));
            if (b > a)
            {
                AddWedge(vh, area, uv, color, pivot, scale, i * Quarter, a, b);
            }
        }
    }

    /// <summary>Adds a part of one quarter: the pivot, both positions of the hand, and the corner if it is between them.</summary>
    private static void AddWedge(VertexHelper vh, Rect area, Rect uv, Color32 color, Vector2 pivot, Vector2 scale, float quarterStart, float from, float to)
    {
        var first = vh.currentVertCount;
        var corner = quarterStart + Quarter / 2;
        Add(Vector2.zero);
        Add(GetEdgePoint(from));
        if (from < corner && to > corner)
        {
            Add(GetEdgePoint(corner));
        }
        Add(GetEdgePoint(to));
        for (var i = first + 2; i < vh.currentVertCount; i++)
        {
            vh.AddTriangle(first, i, i - 1);
        }

        void Add(Vector2 point)
        {
            var position = pivot + new Vector2(point.x / scale.x, point.y / scale.y);
            vh.AddVert(area.position + Vector2.Scale(area.size, position), color, uv.position + Vector2.Scale(uv.size, position));
        }
    }

    private static Vector2 GetEdgePoint(float angle)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return new Vector2(cos, sin) / Math.Max(MathF.Abs(sin), MathF.Abs(cos));
    }
}
