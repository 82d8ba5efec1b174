using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>
/// Smooths the edges of solid objects after they were drawn into the window, for machines that are too slow for multisampling: it takes one sample of
/// each pixel, not four. Only tiles with solid objects are processed, and with software rendering only those that have changed.
/// </summary>
internal sealed class AntialiasingPass : IDisposable
{
    private readonly ShaderProgram _program =
        ShaderProgram.TryCompile("smooth", ShaderProgram.Read("sky.vert"), ShaderProgram.Read(Gl.isSoftware ? "smooth.frag" : "smooth-fine.frag"))!;

    private readonly ChangedPixels _pixels = new();
    private readonly DirtyTiles _changed = new();

    /// <summary>The tiles to smooth now.</summary>
    private readonly DirtyTiles _tiles = new();

    /// <summary>Changed tiles without solid objects, which are only copied.</summary>
    private readonly DirtyTiles _others = new();

    /// <summary>The tiles with solid objects, now and in the last frame.</summary>
    private DirtyTiles _solids = new();
    private DirtyTiles _lastSolids = new();

    /// <summary>Whether smoothing is skipped in this frame, to save time.</summary>
    private bool _isLeft;

    /// <summary>How much of the last half second was slow while nearly everything changed. A single long frame must not make all edges flicker.</summary>
    private float _haste;

    private RenderTarget _rough;
    private RenderTarget _smooth;

    /// <param name="window">The framebuffer to smooth.</param>
    /// <param name="nothing">An empty vertex array.</param>
    public void Smooth(uint window, List<RenderItem> solids, in CameraView view, uint nothing)
    {
        _rough.Create(Screen.width, Screen.height, 1);
        _rough.CopyFrom(window);
        if (!Gl.isSoftware)
        {
            FindSolids(solids, view);
            Smooth(window, _solids, nothing);
            return;
        }
        FindChanged();
        if (!_isLeft)
        {
            (_solids, _lastSolids) = (_lastSolids, _solids);
            FindSolids(solids, view);
            TakeUnchanged(window);
            Smooth(window, _tiles, nothing);
            _smooth.CopyFrom(window);
        }
    }

    public void Dispose()
    {
        _program.Dispose();
        _rough.Delete();
        _smooth.Delete();
    }

    private void Smooth(uint window, DirtyTiles tiles, uint nothing)
    {
        var gl = Gl.api;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, window);
        gl.ActiveTexture(TextureUnit.Texture0);
        gl.BindTexture(TextureTarget.Texture2D, _rough.Texture);
        gl.Viewport(0, 0, (uint)Screen.width, (uint)Screen.height);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.Blend);
        gl.Disable(EnableCap.CullFace);
        _program.Use();
        _program.Set("frame", 0);
        _program.Set("pixel", new Vector4(1f / Screen.width, 1f / Screen.height, 0, 0));
        gl.BindVertexArray(nothing);
        gl.Enable(EnableCap.ScissorTest);
        for (var next = 0; tiles.TryTake(ref next, out var row);)
        {
            gl.Scissor(row.X, row.Y, (uint)row.Width, DirtyTiles.Side);
            gl.DrawArrays(GLEnum.Triangles, 0, 3);
        }
    }

    private void FindSolids(List<RenderItem> solids, in CameraView view)
    {
        // Outlines are drawn around the objects, and edges are followed for some pixels.
        const int Reach = 10;
        _solids.Clear(Screen.width, Screen.height);
        foreach (var item in solids)
        {
            var area = view.Cover(item.Renderer!.bounds, (item.Near, item.Far));
            _solids.Touch(new Rect(area.x - Reach, area.y - Reach, area.width + 2 * Reach, area.height + 2 * Reach));
        }
    }

    /// <summary>Finds the changed tiles. Smoothing is skipped while nearly everything changes and frames take too long.</summary>
    private void FindChanged()
    {
        // Smoothing takes up to a fifth of the time: what skipping it saves must not switch it on again at once.
        var slow = _isLeft ? 1 / 32f : 1 / 25f;
        _changed.Clear(Screen.width, Screen.height);
        _pixels.Find(_rough.Framebuffer, Screen.width, Screen.height, _changed);
        var wasLeft = _isLeft;
        var isHasty = Time.unscaledDeltaTime > slow && _changed.CountTouched() > _changed.Count / 2;
        _haste += ((isHasty ? 1 : 0) - _haste) * Math.Min(Time.unscaledDeltaTime / 0.4f, 0.3f);
        _isLeft = _haste > (wasLeft ? 0.5f : 0.7f);
        if (wasLeft && !_isLeft)
        {
            _changed.TouchAll();
        }
    }

    /// <summary>Restores the tiles that were smoothed before, and finds those to smooth again.</summary>
    private void TakeUnchanged(uint window)
    {
        _tiles.Clear(Screen.width, Screen.height);
        _others.Clear(Screen.width, Screen.height);
        for (var i = 0; i < _changed.Count; i++)
        {
            var isNew = _solids[i] != _lastSolids[i] || _changed.IsNear(i);
            (_tiles[i], _others[i]) = (isNew && _solids[i], isNew && !_solids[i]);
        }
        _smooth.Create(Screen.width, Screen.height, 1);
        _smooth.CopyTo(window);
        for (var next = 0; _others.TryTake(ref next, out var row);)
        {
            _rough.CopyTo(window, row.X, row.Y, row.Width, DirtyTiles.Side);
        }
    }
}
