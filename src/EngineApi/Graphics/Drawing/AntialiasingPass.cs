using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>
/// Smooths the edges of meshes after they were drawn into the window. Only the highest quality does without it: there each pixel has several
/// samples. Only tiles with meshes are processed, and with software rendering only those that have changed.
/// </summary>
internal sealed class AntialiasingPass : IDisposable
{
    /// <summary>Its vertex shader, shared with the sky, draws one triangle that covers the frame.</summary>
    private readonly ShaderProgram _program =
        ShaderProgram.TryCompile("smooth", ShaderProgram.Read("sky.vert"), Gl.isSoftware
            ? ShaderProgram.Read("smooth.frag", Gl.canFlipRows ? "TOP_ROW_FIRST" : "")
            : ShaderProgram.Read("smooth-fine.frag"))!;

    private readonly FrameComparer _comparer = new();
    private readonly MarkedTiles _changedTiles = new();

    /// <summary>The tiles to smooth now.</summary>
    private readonly MarkedTiles _smoothedTiles = new();

    /// <summary>Changed tiles without meshes, which are only copied.</summary>
    private readonly MarkedTiles _copiedTiles = new();

    /// <summary>The tiles with meshes, now and in the last frame.</summary>
    private MarkedTiles _meshTiles = new();
    private MarkedTiles _lastMeshTiles = new();

    /// <summary>Whether smoothing is skipped in this frame, to save time.</summary>
    private bool _isSkipped;

    /// <summary>How much of the last half second was slow while most tiles changed. A single long frame must not make all edges flicker.</summary>
    private float _overload;

    /// <summary>A copy of the window, which can't be read while it is drawn into.</summary>
    private RenderTarget _windowCopy;

    /// <summary>With software rendering: the last smoothed frame.</summary>
    private RenderTarget _result;

    /// <param name="frame">The frame to smooth, which is only a texture of its own with software rendering; the default for the window.</param>
    public void Smooth(in RenderTarget frame, List<RenderItem> meshes, in CameraView view, uint emptyVertexArray)
    {
        if (!Gl.isSoftware)
        {
            _windowCopy.CreateForWindow();
            _windowCopy.CopyFrom(frame.Framebuffer);
            MarkMeshTiles(meshes, view);
            Smooth(_windowCopy, frame, _meshTiles, emptyVertexArray);
            return;
        }
        MarkChangedTiles(frame);
        if (!_isSkipped)
        {
            (_meshTiles, _lastMeshTiles) = (_lastMeshTiles, _meshTiles);
            MarkMeshTiles(meshes, view);
            SortChangedTiles();
            _result.CreateForWindow();
            for (var next = 0; _copiedTiles.TryFindStrip(ref next, out var strip);)
            {
                frame.CopyTo(_result.Framebuffer, strip.X, strip.Y, strip.Width, MarkedTiles.TileSize);
            }
            Smooth(frame, _result, _smoothedTiles, emptyVertexArray);
            _result.CopyTo(frame.Framebuffer);
        }
    }

    public void Dispose()
    {
        _program.Dispose();
        _windowCopy.Delete();
        _result.Delete();
    }

    private void Smooth(in RenderTarget source, in RenderTarget destination, MarkedTiles tiles, uint emptyVertexArray)
    {
        var gl = Gl.api;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, destination.Framebuffer);
        gl.ActiveTexture(TextureUnit.Texture0);
        gl.BindTexture(TextureTarget.Texture2D, source.Texture);
        gl.Viewport(0, 0, (uint)Screen.width, (uint)Screen.height);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.Blend);
        gl.Disable(EnableCap.CullFace);
        _program.Use();
        _program.Set("frame", 0);
        _program.Set("pixel", new Vector4(1f / Screen.width, 1f / Screen.height, 0, 0));
        gl.BindVertexArray(emptyVertexArray);
        gl.Enable(EnableCap.ScissorTest);
        for (var next = 0; tiles.TryFindStrip(ref next, out var strip);)
        {
            gl.Scissor(strip.X, strip.Y, (uint)strip.Width, MarkedTiles.TileSize);
            gl.DrawArrays(GLEnum.Triangles, 0, 3);
        }
    }

    private void MarkMeshTiles(List<RenderItem> meshes, in CameraView view)
    {
        // Outlines are drawn around the objects, and edges are followed for some pixels.
        const int Margin = 10;
        _meshTiles.Clear(Screen.width, Screen.height);
        foreach (var item in meshes)
        {
            var area = view.GetScreenRect(item.Renderer!.bounds, (item.Near, item.Far));
            _meshTiles.Mark(new Rect(area.x - Margin, area.y - Margin, area.width + 2 * Margin, area.height + 2 * Margin));
        }
    }

    /// <summary>Finds the changed tiles. Smoothing is skipped while most tiles change and frames take too long.</summary>
    private void MarkChangedTiles(in RenderTarget frame)
    {
        // Smoothing takes up to a fifth of the time: what skipping it saves must not switch it on again at once.
        var slowFrameTime = _isSkipped ? 1 / 32f : 1 / 25f;
        _changedTiles.Clear(Screen.width, Screen.height);
        _comparer.MarkChangedTiles(frame.Framebuffer, Screen.width, Screen.height, _changedTiles);
        var wasSkipped = _isSkipped;
        var isOverloaded = Time.unscaledDeltaTime > slowFrameTime && _changedTiles.CountMarked() > _changedTiles.TileCount / 2;
        _overload += ((isOverloaded ? 1 : 0) - _overload) * Math.Min(Time.unscaledDeltaTime / 0.4f, 0.3f);
        _isSkipped = _overload > (wasSkipped ? 0.5f : 0.7f);
        if (wasSkipped && !_isSkipped)
        {
            _changedTiles.MarkAll();
        }
    }

    /// <summary>Finds the tiles to smooth again, and those to copy.</summary>
    private void SortChangedTiles()
    {
        _smoothedTiles.Clear(Screen.width, Screen.height);
        _copiedTiles.Clear(Screen.width, Screen.height);
        for (var i = 0; i < _changedTiles.TileCount; i++)
        {
            var hasChanged = _meshTiles[i] != _lastMeshTiles[i] || _changedTiles[i];
            (_smoothedTiles[i], _copiedTiles[i]) = (hasChanged && _meshTiles[i], hasChanged && !_meshTiles[i]);
        }
    }
}
