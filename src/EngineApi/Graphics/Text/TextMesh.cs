namespace EngineApi;

/// <summary>Words in the world, flat in the x-y plane of their object.</summary>
public sealed class TextMesh : Renderer
{
    /// <summary>Letters are drawn anew for these sizes only and stretched between them, so that zooming doesn't fill the memory.</summary>
    private static readonly int[] s_drawnSizes = [12, 16, 20, 24, 32, 40, 52, 68, 88, 116, 152, 200];

    /// <summary>The letters of each line from the left.</summary>
    private string _arranged = "";

    public string text
    {
        get;
        set => (field, _arranged) = (value, Writing.HasRightToLeft(value) ? string.Join('\n', value.Split('\n').Select(Writing.Arrange)) : value);
    } = "";

    public Font? font { get; set; }

    /// <summary>The height of a line's letters in units.</summary>
    public float characterSize { get; set; } = 1;

    public float lineSpacing { get; set; } = 1;

    public FontStyle fontStyle { get; set; }

    /// <summary>Where the object stands in the text.</summary>
    public TextAnchor anchor { get; set; } = TextAnchor.MiddleCenter;

    public Color color { get; set; } = Color.white;

    public Color outlineColor { get; set; } = SolidRenderer.ink;

    /// <summary>In parts of the letters' height; 0 for none.</summary>
    public float outlineWidth { get; set; } = 0.08f;

    /// <summary>Turns to the camera, however the object is turned.</summary>
    public bool facesCamera { get; set; }

    public override Bounds bounds
    {
        get
        {
            var box = Measure();
            if (facesCamera)
            {
                return new Bounds(transform.position, Vector3.one * (box.size.magnitude * 2 * transform.lossyScale.magnitude));
            }
            return Around(transform.worldMatrix, new Bounds(box.center, new Vector3(box.width, box.height, 0)));
        }
    }

    private Font ShownFont => font == null ? Font.standard : font;

    /// <summary>The rectangle that the text fills, in the space of the object.</summary>
    public Rect Measure()
    {
        var (width, lines) = (0f, 0);
        foreach (var line in _arranged.AsSpan().EnumerateLines())
        {
            width = Math.Max(width, ShownFont.Measure(line, characterSize));
            lines++;
        }
        var height = ShownFont.LineHeight(characterSize) * (1 + (lines - 1) * lineSpacing);
        var (column, row) = ((int)anchor % 3, (int)anchor / 3);
        return new Rect(-width * column / 2, -height * (2 - row) / 2, width, height);
    }

    internal override void Draw(DrawList list, in CameraView view)
    {
        if (text.Length == 0)
        {
            return;
        }
        var place = transform.worldMatrix;
        if (facesCamera)
        {
            var scale = transform.lossyScale;
            place = new Matrix4x4(view.Right * scale.x, view.Up * scale.y, view.Forward * scale.z, new Vector4(place.m03, place.m13, place.m23, 1));
        }
        var onScreen = characterSize * ((Vector3)place.GetColumn(1)).magnitude * view.PixelsPerUnit(view.Depth(transform.position));
        var size = s_drawnSizes[^1];
        foreach (var candidate in s_drawnSizes)
        {
            if (candidate >= onScreen * 0.95f)
            {
                size = candidate;
                break;
            }
        }
        if (outlineWidth > 0)
        {
            AddLetters(list, place, size, outlineWidth * size, Tint(outlineColor));
        }
        AddLetters(list, place, size, 0, Tint(color));
    }

    private void AddLetters(DrawList list, in Matrix4x4 place, int size, float outline, Color32 color)
    {
        var (box, unit) = (Measure(), characterSize / size);
        var y = box.yMax - ShownFont.Ascent(characterSize);
        foreach (var line in _arranged.AsSpan().EnumerateLines())
        {
            var x = box.x + (box.width - ShownFont.Measure(line, characterSize)) * ((int)anchor % 3) / 2;
            foreach (var letter in line.EnumerateRunes())
            {
                var glyph = ShownFont.GetGlyph(letter.Value, size, fontStyle, outline);
                if (glyph.texture is not null)
                {
                    var at = new Rect(x + glyph.box.x * unit, y + glyph.box.y * unit, glyph.box.width * unit, glyph.box.height * unit);
                    list.AddQuad(glyph.texture,
                        place.MultiplyPoint3x4(new(at.xMin, at.yMin)), place.MultiplyPoint3x4(new(at.xMin, at.yMax)),
                        place.MultiplyPoint3x4(new(at.xMax, at.yMax)), place.MultiplyPoint3x4(new(at.xMax, at.yMin)),
                        glyph.uv, color, sharedMaterial);
                }
                x += ShownFont.Advance(letter.Value, characterSize);
            }
            y -= ShownFont.LineHeight(characterSize) * lineSpacing;
        }
    }
}
