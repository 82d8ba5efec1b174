/*
 * Adds a tinted, offset copy of a graphic's mesh when the mesh is modified; each setter calls
 * Redraw so that the new value reaches the mesh.
 */
namespace EngineApi.UI;

/// <summary>Draws a shifted copy behind the graphic.</summary>
public class Shadow : BaseMeshEffect
{
    private Color _effectColor = new(0, 0, 0, 0.5f);
    private Vector2 _effectDistance = new(1, -1);
    private bool _useGraphicAlpha = true;

    public Color effectColor
    {
        get => _effectColor;
        set
        {
            _effectColor = value;
            Redraw();
        }
    }

    public Vector2 effectDistance
    {
        get => _effectDistance;
        set
        {
            _effectDistance = value;
            Redraw();
        }
    }

    /// <summary>Whether the effect's opacity is multiplied by that of the graphic.</summary>
    public bool useGraphicAlpha
    {
        get => _useGraphicAlpha;
        set
        {
            _useGraphicAlpha = value;
            Redraw();
        }
    }

    public override void ModifyMesh(VertexHelper vh)
    {
        if (IsActive())
        {
            // Start 0 copies all triangles so far, including those that earlier effects added. The
            // copies take the front of the index list, so they're drawn below.
            vh.AddBehind(0, _effectDistance, _effectColor, _useGraphicAlpha);
        }
    }
}
