using System.Runtime.InteropServices;

namespace EngineApi.UI;

/// <summary>
/// The cached triangles of one canvas, rebuilt when something on it changes. All positions are in the space of the root canvas.
/// Elements that don't overlap may be drawn in another order than that of the tree, so that those with the same texture share a draw call.
/// </summary>
internal sealed class CanvasMesh(Canvas canvas)
{
    /// <summary>How many batches back an element may look for one with its texture and material.</summary>
    private const int MaxBatchLookback = 24;

    /// <summary>Rounds half pixels up in spite of rounding errors, which would move neighboring corners apart.</summary>
    private const float RoundingOffset = 0.5f + 1 / 64f;

    /// <summary>A text that is scaled down further is usually about to grow: glyphs rasterized for so small a size would then be blurred.</summary>
    private const float MinScaleAtRest = 0.5f;

    private readonly List<Element> _elements = [];
    private readonly List<Batch> _batches = [];
    private readonly List<Canvas> _nested = [];
    private readonly TriangleClipper _clipper = new();
    private DrawVertex[] _vertices = [];
    private int[] _triangles = [];
    private int _vertexCount;
    private int _indexCount;
    private InheritedState _inherited = InheritedState.None;

    /// <summary>When the first of the moving texts will count as at rest, if it doesn't move again.</summary>
    private double _settleTime = double.PositiveInfinity;

    /// <summary>The state that a node and its descendants inherit from its ancestors.</summary>
    /// <param name="PixelGrid">The center of the root canvas on the screen, and the pixels per unit there; null in world space.</param>
    internal readonly record struct InheritedState(Matrix4x4 Matrix, float Alpha, Rect? Clip, (Vector2 Center, float Scale)? PixelGrid)
    {
        public static InheritedState None { get; } = new(Matrix4x4.identity, 1, null, null);
    }

    private struct Element
    {
        /// <summary>Null for a nested canvas.</summary>
        public CanvasRenderer? renderer;
        public Matrix4x4 matrix;
        public Color tint;
        public Rect? clip;
        public Rect box;

        /// <summary>
        /// Snaps its corners to whole pixels: for upright text at rest, which would be blurred otherwise, and for upright elements of a pixel-perfect canvas.
        /// </summary>
        public bool snapsToPixels;

        /// <summary>The index of the next element in the same batch, or -1; for a nested canvas, its index in the list of nested canvases.</summary>
        public int next;
    }

    private struct Batch
    {
        public Texture? texture;
        public Material? material;
        public Canvas? nested;
        public Rect box;
        public int firstElement;
        public int lastElement;
        public int vertexStart;
        public int vertexEnd;
        public int triangleStart;
        public int triangleEnd;

        /// <summary>The plug-in that created some of the elements, which cover <see cref="coveredScreens"/> times the screen's area.</summary>
        public ScriptSandbox? creator;
        public float coveredScreens;
        public bool isVisible;
    }

    public bool isDirty { get; set; } = true;

    /// <summary>The plug-in whose element was last updated on this root canvas, if any. Rebuilding the mesh uses up the plug-in's time budget.</summary>
    public ScriptSandbox? chargedSandbox { get; set; }

    /// <summary>How many times the triangles were rebuilt; for tests.</summary>
    public int rebuildCount { get; private set; }

    /// <summary>The number of elements. A nested canvas counts as one, or not at all if it has its own sorting order.</summary>
    public int elementCount => _elements.Count;

    /// <summary>The renderer of an element, in the order of the tree; null for a nested canvas.</summary>
    public CanvasRenderer? ElementAt(int index) => _elements[index].renderer;

    /// <summary>The canvases within this one.</summary>
    public List<Canvas> nested => _nested;

    /// <summary>Whether elements that the plug-in created are visible on this canvas, not counting nested ones.</summary>
    public bool HasVisibleElements(ScriptSandbox creator) => _batches.Exists(batch => batch.isVisible && ReferenceEquals(batch.creator, creator));

    /// <summary>Brings this canvas and those within it up to date.</summary>
    public void Refresh()
    {
        if (isDirty || Time.unscaledTime >= _settleTime)
        {
            (isDirty, _settleTime) = (false, double.PositiveInfinity);
            rebuildCount++;
            Collect();
            UpdateBoxesAndClipping();
            AssignBatches();
            Fill();
        }
        foreach (var nested in _nested)
        {
            nested.canvasMesh.Refresh();
        }
    }

    public void Draw(DrawList list, in Matrix4x4 toWorld)
    {
        foreach (ref readonly var batch in CollectionsMarshal.AsSpan(_batches))
        {
            if (batch.nested is { } inner)
            {
                inner.canvasMesh.Draw(list, toWorld);
                continue;
            }
            if (batch.creator?.TryCountOverdraw(batch.coveredScreens) == false)
            {
                continue;
            }
            var first = list.vertexCount;
            var source = _vertices.AsSpan(batch.vertexStart..batch.vertexEnd);
            var target = list.AddVertices(source.Length);
            for (var i = 0; i < source.Length; i++)
            {
                target[i] = source[i];
                target[i].position = toWorld.MultiplyPoint3x4(source[i].position);
            }
            var triangles = _triangles.AsSpan(batch.triangleStart..batch.triangleEnd);
            var indices = list.AddTriangles(batch.texture, batch.material, triangles.Length);
            for (var i = 0; i < triangles.Length; i++)
            {
                indices[i] = triangles[i] + first;
            }
        }
    }

    private void Inherit(in InheritedState inherited)
    {
        if (!_inherited.Equals(inherited))
        {
            _inherited = inherited;
            isDirty = true;
        }
    }

    private void Collect()
    {
        foreach (ref readonly var element in CollectionsMarshal.AsSpan(_elements))
        {
            if (element.renderer is not null)
            {
                element.renderer.absoluteDepth = -1;
            }
        }
        _elements.Clear();
        _nested.Clear();
        _batches.Clear();
        var inherited = _inherited;
        if (canvas.isRootCanvas)
        {
            inherited = _inherited =
                inherited with { PixelGrid = canvas.renderMode == RenderMode.WorldSpace ? null : (canvas.pixelRect.center, canvas.scaleFactor) };
        }
        else
        {
            inherited = inherited with { Matrix = inherited.Matrix * LocalMatrix(canvas.transform) };
        }
        CollectNode(canvas.transform, inherited);
    }

    private void Collect(Transform node, in InheritedState inherited)
    {
        if (!node.gameObject.activeSelf)
        {
            return;
        }
        if (node.gameObject.GetComponent<Canvas>() is { isActiveAndEnabled: true } nested)
        {
            _nested.Add(nested);
            // A canvas with its own sorting order isn't clipped by the masks around it.
            nested.canvasMesh.Inherit(nested.hasOwnSorting ? inherited with { Clip = null } : inherited);
            if (!nested.hasOwnSorting)
            {
                // A barrier: batching moves no element past a nested canvas.
                _elements.Add(new Element { next = _nested.Count - 1 });
            }
            return;
        }
        CollectNode(node, inherited with { Matrix = inherited.Matrix * LocalMatrix(node) });
    }

    private void CollectNode(Transform node, InheritedState inherited)
    {
        CanvasRenderer? renderer = null;
        var components = node.gameObject.components;
        for (var i = 0; i < components.Count; i++)
        {
            switch (components[i])
            {
                case CanvasRenderer found:
                    renderer = found;
                    break;
                case CanvasGroup { isActiveAndEnabled: true } group:
                    inherited = inherited with { Alpha = group.ignoreParentGroups ? group.alpha : inherited.Alpha * group.alpha };
                    break;
            }
        }
        if (renderer?.graphic is { } graphic)
        {
            var tint = renderer.GetColor();
            tint.a *= inherited.Alpha;
            renderer.absoluteDepth = _elements.Count;
            _elements.Add(new Element
            {
                renderer = renderer,
                matrix = inherited.Matrix,
                tint = tint,
                clip = graphic is MaskableGraphic { maskable: true } ? inherited.Clip : null,
                box = GetBoundingBox(renderer.bounds, inherited.Matrix),
                // An invisible text may be small only because it is about to grow.
                snapsToPixels = inherited.PixelGrid is var (_, scale)
                    && (tint.a > 0 && graphic is Text text && TryRasterizeAtRest(text, renderer, inherited.Matrix, scale)
                        // Snapped letters would tremble while they grow, since each edge is rounded separately.
                        || canvas.pixelPerfect && IsUpright(inherited.Matrix) && (graphic as Text)?.IsRasterizedFor(inherited.Matrix.m00) != false),
            });
        }
        // A mask doesn't clip its own graphic, so this comes after it.
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is IClipper { isClipping: true })
            {
                var area = GetBoundingBox(((RectTransform)node).rect, inherited.Matrix);
                inherited = inherited with { Clip = inherited.Clip is { } outer ? Intersect(outer, area) : area };
            }
        }
        for (var i = 0; i < node.childCount; i++)
        {
            Collect(node.GetChild(i), inherited);
        }
    }

    /// <summary>Rasterizes upright text at rest for its present size and returns true. Moving text isn't snapped, so that it moves smoothly.</summary>
    private bool TryRasterizeAtRest(Text text, CanvasRenderer renderer, in Matrix4x4 matrix, float scale)
    {
        // Called before the checks below, to follow all movements: a text that swings is upright now and then, but never at rest.
        var (restStartAfterJump, restStartAfterMoves) = renderer.UpdateRestTimes(new Vector2(matrix.m03, matrix.m13), matrix.m00 + matrix.m01, scale);
        if (!IsUpright(matrix) || matrix.m00 < MinScaleAtRest)
        {
            return false;
        }
        // Text that has moved only once, in a jump, can be snapped at once if it already has glyphs of this size. Other text waits until it surely rests.
        var restStart = text.IsRasterizedFor(matrix.m00) ? restStartAfterJump : restStartAfterMoves;
        if (restStart > Time.unscaledTime)
        {
            _settleTime = Math.Min(_settleTime, restStart);
            return false;
        }
        text.RasterizeFor(matrix.m00);
        return true;
    }

    private void UpdateBoxesAndClipping()
    {
        // Listeners may change the list, so no reference into it is kept here.
        for (var i = 0; i < _elements.Count; i++)
        {
            var element = _elements[i];
            if (element.renderer?.graphic is not { } graphic)
            {
                continue;
            }
            // An element without a mesh can still be clicked, and a mesh may reach beyond its rectangle.
            var rect = graphic.rectTransform.rect;
            element.renderer.box = element.renderer.bounds == rect ? element.box
                : element.renderer.indices.Length == 0 ? GetBoundingBox(rect, element.matrix)
                : Union(element.box, GetBoundingBox(rect, element.matrix));
            (graphic as MaskableGraphic)?.SetCanvasClip(element.clip);
        }
    }

    private void AssignBatches()
    {
        var barrier = 0;
        var elements = CollectionsMarshal.AsSpan(_elements);
        for (var i = 0; i < elements.Length; i++)
        {
            ref var element = ref elements[i];
            if (element.renderer is null)
            {
                _batches.Add(new Batch { nested = _nested[element.next], firstElement = -1 });
                barrier = _batches.Count;
            }
            else if (!element.renderer.cull && element.tint.a > 0 && element.renderer.indices.Length > 0)
            {
                element.next = -1;
                var position = FindOrAddBatch(element, barrier);
                ref var batch = ref CollectionsMarshal.AsSpan(_batches)[position];
                if (batch.firstElement < 0)
                {
                    batch.firstElement = i;
                }
                else
                {
                    elements[batch.lastElement].next = i;
                }
                batch.lastElement = i;
            }
        }
    }

    private int FindOrAddBatch(in Element element, int barrier)
    {
        var (texture, material) = (element.renderer!.texture, element.renderer.material);
        var batches = CollectionsMarshal.AsSpan(_batches);
        for (var i = batches.Length - 1; i >= Math.Max(barrier, batches.Length - MaxBatchLookback); i--)
        {
            ref var batch = ref batches[i];
            if (ReferenceEquals(batch.texture, texture) && ReferenceEquals(batch.material, material))
            {
                batch.box = Union(batch.box, element.box);
                return i;
            }
            if (batch.box.Overlaps(element.box))
            {
                break;
            }
        }
        _batches.Add(new Batch { texture = texture, material = material, box = element.box, firstElement = -1 });
        return _batches.Count - 1;
    }

    private void Fill()
    {
        _vertexCount = _indexCount = 0;
        var elements = CollectionsMarshal.AsSpan(_elements);
        foreach (ref var batch in CollectionsMarshal.AsSpan(_batches))
        {
            (batch.vertexStart, batch.triangleStart) = (_vertexCount, _indexCount);
            for (var i = batch.firstElement; i >= 0; i = elements[i].next)
            {
                var first = _indexCount;
                Add(elements[i], _vertexCount - batch.vertexStart);
                if (ScriptSandbox.FindCreatingPlugin(elements[i].renderer!) is { } creator)
                {
                    batch.creator = creator;
                    var triangles = _triangles.AsSpan(first.._indexCount);
                    var vertices = _vertices.AsSpan(batch.vertexStart);
                    var coverage = GetCoveredScreens(elements[i].box, triangles, vertices);
                    batch.coveredScreens += coverage;
                    batch.isVisible |= coverage > 0 && HasVisibleVertex(triangles, vertices);
                }
            }
            (batch.vertexEnd, batch.triangleEnd) = (_vertexCount, _indexCount);
        }
    }

    /// <summary>The triangles' indices count from the first vertex of the batch.</summary>
    private void Add(in Element element, int firstInBatch)
    {
        var renderer = element.renderer!;
        var vertices = renderer.vertices;
        var triangles = renderer.indices;
        EnsureCapacity(ref _vertices, _vertexCount + vertices.Length);
        var first = _vertexCount;
        var isUntinted = element.tint.Equals(Color.white);
        var (center, scale) = _inherited.PixelGrid.GetValueOrDefault();
        foreach (ref readonly var vertex in vertices)
        {
            var position = element.matrix.MultiplyPoint3x4(vertex.position);
            if (element.snapsToPixels)
            {
                position.x = (MathF.Floor(position.x * scale + center.x + RoundingOffset) - center.x) / scale;
                position.y = (MathF.Floor(position.y * scale + center.y + RoundingOffset) - center.y) / scale;
            }
            _vertices[_vertexCount++] = new DrawVertex(
                position,
                vertex.uv0,
                isUntinted ? vertex.color : Tint(vertex.color, element.tint));
        }
        if (renderer.hasRectClipping && !Contains(renderer.clipRect, element.box))
        {
            _clipper.Clip(_vertices.AsSpan(first, vertices.Length), triangles, renderer.clipRect);
            triangles = _clipper.triangles;
            _vertexCount = first + _clipper.vertices.Length;
            EnsureCapacity(ref _vertices, _vertexCount);
            _clipper.vertices.CopyTo(_vertices.AsSpan(first));
        }
        EnsureCapacity(ref _triangles, _indexCount + triangles.Length);
        foreach (var corner in triangles)
        {
            _triangles[_indexCount++] = corner + firstInBatch;
        }
    }

    /// <summary>
    /// The element's area as a multiple of the screen's, overdraw included. In the world, where its distance is unknown, it counts as filling the screen.
    /// </summary>
    private float GetCoveredScreens(Rect box, ReadOnlySpan<int> triangles, ReadOnlySpan<DrawVertex> vertices)
    {
        var area = 0f;
        for (var i = 0; i + 2 < triangles.Length; i += 3)
        {
            var (a, b, c) = (vertices[triangles[i]].position, vertices[triangles[i + 1]].position, vertices[triangles[i + 2]].position);
            area += MathF.Abs((b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y)) / 2;
        }
        if (!(area > 0))
        {
            return 0;
        }
        var layers = area / (box.width * box.height);
        if (canvas.renderMode == RenderMode.WorldSpace)
        {
            return layers;
        }
        var screen = ((RectTransform)canvas.rootCanvas!.transform).rect;
        var visible = Intersect(box, screen);
        return layers * (visible.width * visible.height) / (screen.width * screen.height);
    }

    private static bool HasVisibleVertex(ReadOnlySpan<int> triangles, ReadOnlySpan<DrawVertex> vertices)
    {
        foreach (var corner in triangles)
        {
            if (vertices[corner].color.a > 0)
            {
                return true;
            }
        }
        return false;
    }

    private static void EnsureCapacity<T>(ref T[] buffer, int capacity)
    {
        if (buffer.Length < capacity)
        {
            Array.Resize(ref buffer, Math.Max(capacity, Math.Max(64, buffer.Length * 2)));
        }
    }

    private static Color32 Tint(Color32 color, Color tint) => new(
        (byte)(color.r * Mathf.Clamp01(tint.r)), (byte)(color.g * Mathf.Clamp01(tint.g)),
        (byte)(color.b * Mathf.Clamp01(tint.b)), (byte)(color.a * Mathf.Clamp01(tint.a)));

    /// <summary>Whether the matrix neither stretches in one direction nor rotates, except by half a turn.</summary>
    private static bool IsUpright(in Matrix4x4 matrix) =>
        MathF.Abs(matrix.m00 - matrix.m11) + MathF.Abs(matrix.m01) + MathF.Abs(matrix.m10) < 0.001f;

    private static Matrix4x4 LocalMatrix(Transform node) => Matrix4x4.TRS(node.localPosition, node.localRotation, node.localScale);

    /// <summary>The axis-aligned bounding box of a transformed rectangle.</summary>
    internal static Rect GetBoundingBox(Rect rect, in Matrix4x4 matrix)
    {
        var center = matrix.MultiplyPoint3x4(rect.center);
        var (x, y) = (rect.width / 2, rect.height / 2);
        var half = new Vector2(
            MathF.Abs(matrix.m00 * x) + MathF.Abs(matrix.m01 * y),
            MathF.Abs(matrix.m10 * x) + MathF.Abs(matrix.m11 * y));
        return new Rect(center.x - half.x, center.y - half.y, half.x * 2, half.y * 2);
    }

    private static Rect Intersect(Rect a, Rect b)
    {
        var (left, bottom) = (Math.Max(a.xMin, b.xMin), Math.Max(a.yMin, b.yMin));
        return new Rect(left, bottom, Math.Max(0, Math.Min(a.xMax, b.xMax) - left), Math.Max(0, Math.Min(a.yMax, b.yMax) - bottom));
    }

    private static Rect Union(Rect a, Rect b)
    {
        var (left, bottom) = (Math.Min(a.xMin, b.xMin), Math.Min(a.yMin, b.yMin));
        return new Rect(left, bottom, Math.Max(a.xMax, b.xMax) - left, Math.Max(a.yMax, b.yMax) - bottom);
    }

    private static bool Contains(Rect outer, Rect inner) =>
        inner.xMin >= outer.xMin && inner.xMax <= outer.xMax && inner.yMin >= outer.yMin && inner.yMax <= outer.yMax;
}
