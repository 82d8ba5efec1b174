namespace Client.MapEditor;

/// <summary>Shows the grid while pieces snap to it, unless the view is too large to tell its lines apart.</summary>
public sealed class EditorGrid : ScriptBehaviour
{
    /// <summary>Units that one copy of the texture covers.</summary>
    private const float Tile = 8;

    private const float MaxViewSize = 26;

    private SpriteRenderer _renderer = null!;

    protected override void Start()
    {
        _renderer = GetComponent<SpriteRenderer>()!;
        // An even number of copies, so that the seams between them lie on multiples of their size.
        _renderer.size = new Vector2(16 * Tile, 8 * Tile);
    }

    protected override void LateUpdate()
    {
        if (EditorView.ins is { } view)
        {
            _renderer.enabled = MapEditorMgr.ins.EnableAutoGrid && view.Size <= MaxViewSize;
            var eye = view.transform.position;
            transform.position = new Vector3(transform.position.x, MathF.Round(eye.y / Tile) * Tile, MathF.Round(eye.z / Tile) * Tile);
        }
    }
}
