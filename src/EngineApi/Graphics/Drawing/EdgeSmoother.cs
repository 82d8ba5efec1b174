using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>
/// Smooths the edges of the solid things that have been drawn into the window so far, for machines that can't draw everything finer: it costs a look
/// at each pixel and not four of them. Where no such thing is, there is nothing to smooth.
/// </summary>
internal sealed class EdgeSmoother : IDisposable
{
    private readonly ShaderProgram _program = ShaderProgram.TryCompile("smooth", ShaderProgram.Read("sky.vert"), ShaderProgram.Read("smooth.frag"))!;
    private readonly TouchedTiles _tiles = new();
    private uint _copy;
    private (int Width, int Height) _madeFor;

    /// <param name="nothing">A vertex array without any.</param>
    public void Smooth(List<Sighting> solids, in CameraView view, uint nothing)
    {
        // Outlines lie around the things, and edges are followed for some pixels.
        const int Reach = 10;
        _tiles.Clear(Screen.width, Screen.height);
        foreach (var item in solids)
        {
            var area = view.Cover(item.Renderer!.bounds, (item.Near, item.Far));
            _tiles.Touch(new Rect(area.x - Reach, area.y - Reach, area.width + 2 * Reach, area.height + 2 * Reach));
        }
        var gl = Gl.api;
        var (width, height) = (Screen.width, Screen.height);
        gl.ActiveTexture(TextureUnit.Texture0);
        MakeRoom(width, height);
        gl.BindTexture(TextureTarget.Texture2D, _copy);
        gl.CopyTexSubImage2D(TextureTarget.Texture2D, 0, 0, 0, 0, 0, (uint)width, (uint)height);
        gl.Viewport(0, 0, (uint)width, (uint)height);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.Blend);
        gl.Disable(EnableCap.CullFace);
        _program.Use();
        _program.Set("picture", 0);
        _program.Set("pixel", new Vector4(1f / width, 1f / height, 0, 0));
        gl.BindVertexArray(nothing);
        gl.Enable(EnableCap.ScissorTest);
        for (var next = 0; _tiles.TryTake(ref next, out var row);)
        {
            gl.Scissor(row.X, row.Y, (uint)row.Width, TouchedTiles.Side);
            gl.DrawArrays(GLEnum.Triangles, 0, 3);
        }
    }

    public void Dispose()
    {
        _program.Dispose();
        if (_copy != 0)
        {
            Gl.api.DeleteTexture(_copy);
        }
    }

    private void MakeRoom(int width, int height)
    {
        if (_madeFor == (width, height))
        {
            return;
        }
        _madeFor = (width, height);
        var gl = Gl.api;
        _copy = _copy == 0 ? gl.GenTexture() : _copy;
        gl.BindTexture(TextureTarget.Texture2D, _copy);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)width, (uint)height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, ReadOnlySpan<byte>.Empty);
        Gl.SetSampling(_copy, FilterMode.Bilinear, TextureWrapMode.Clamp);
    }
}
