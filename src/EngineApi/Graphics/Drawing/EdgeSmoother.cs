using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>
/// Smooths the edges of the solid things that have been drawn into the window so far, for machines that can't draw everything finer: it costs a look
/// at each pixel and not four of them. Where no such thing is, there is nothing to smooth. A processor that draws does it only where the picture has changed.
/// </summary>
internal sealed class EdgeSmoother : IDisposable
{
    private readonly ShaderProgram _program =
        ShaderProgram.TryCompile("smooth", ShaderProgram.Read("sky.vert"), ShaderProgram.Read(Gl.isSoftware ? "smooth.frag" : "smooth-fine.frag"))!;

    private readonly ChangedPixels _pixels = new();
    private readonly TouchedTiles _changed = new();

    /// <summary>What is smoothed now.</summary>
    private readonly TouchedTiles _tiles = new();

    /// <summary>What has changed and shows no solid things.</summary>
    private readonly TouchedTiles _others = new();

    /// <summary>Where solid things are, and where they were last time.</summary>
    private TouchedTiles _solids = new();
    private TouchedTiles _lastSolids = new();

    /// <summary>Whether this picture stays as it is.</summary>
    private bool _isLeft;

    /// <summary>How much of the last half second was slow while nearly all moved. A single long picture must not make all edges flicker.</summary>
    private float _haste;

    private RenderTarget _rough;
    private RenderTarget _smooth;

    /// <param name="window">The framebuffer with its picture.</param>
    /// <param name="nothing">A vertex array without any.</param>
    public void Smooth(uint window, List<Sighting> solids, in CameraView view, uint nothing)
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

    private void Smooth(uint window, TouchedTiles tiles, uint nothing)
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
        _program.Set("picture", 0);
        _program.Set("pixel", new Vector4(1f / Screen.width, 1f / Screen.height, 0, 0));
        gl.BindVertexArray(nothing);
        gl.Enable(EnableCap.ScissorTest);
        for (var next = 0; tiles.TryTake(ref next, out var row);)
        {
            gl.Scissor(row.X, row.Y, (uint)row.Width, TouchedTiles.Side);
            gl.DrawArrays(GLEnum.Triangles, 0, 3);
        }
    }

    private void FindSolids(List<Sighting> solids, in CameraView view)
    {
        // Outlines lie around the things, and edges are followed for some pixels.
        const int Reach = 10;
        _solids.Clear(Screen.width, Screen.height);
        foreach (var item in solids)
        {
            var area = view.Cover(item.Renderer!.bounds, (item.Near, item.Far));
            _solids.Touch(new Rect(area.x - Reach, area.y - Reach, area.width + 2 * Reach, area.height + 2 * Reach));
        }
    }

    /// <summary>While nearly all moves, and too slowly, speed counts more than edges.</summary>
    private void FindChanged()
    {
        // Smoothing costs up to a fifth: what is saved must not bring it back at once.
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

    /// <summary>Brings back what was smoothed last time, and finds out what is to be smoothed anew.</summary>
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
            _rough.CopyTo(window, row.X, row.Y, row.Width, TouchedTiles.Side);
        }
    }
}
