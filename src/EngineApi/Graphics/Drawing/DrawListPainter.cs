/*
 * Streams a whole DrawList into one vertex buffer and one index buffer, then issues one draw call
 * for each selected run, in list order. The constructor records the vertex layout in a vertex
 * array that Draw binds again. Between runs, the program, its uniforms and the stencil state
 * change only if the program or material differs, while texture, scissor and depth test are set
 * for each run. The buffers are created by field initializers, so Gl.api must be usable before
 * construction.
 */
using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>Draws the triangles of a <see cref="DrawList"/>: everything but meshes.</summary>
internal sealed class DrawListPainter : IDisposable
{
    private readonly uint _vertexArray = Gl.api.GenVertexArray();
    private readonly uint _vertices = Gl.api.GenBuffer();
    private readonly uint _triangles = Gl.api.GenBuffer();

    public unsafe DrawListPainter()
    {
        var gl = Gl.api;
        var size = (uint)sizeof(DrawVertex);
        gl.BindVertexArray(_vertexArray);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        // The vertex array remembers this binding, so Draw can fill the index buffer without
        // binding it again. It doesn't remember the ArrayBuffer binding, which Draw therefore
        // repeats.
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _triangles);
        for (var i = 0u; i < 3; i++)
        {
            gl.EnableVertexAttribArray(i);
        }
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, size, (void*)0);
        gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, size, (void*)12);
        // Three floats of position take bytes 0 to 11 and two of uv 12 to 19, so the color starts
        // at 20. Normalizing turns its bytes 0 to 255 into 0 to 1.
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, size, (void*)20);
        gl.BindVertexArray(0);
    }

    /// <summary>Draws the selected runs of a list.</summary>
    /// <param name="area">The part of the target to draw into, in pixels.</param>
    /// <param name="canBeHidden">Whether meshes may be in front of them.</param>
    public unsafe void Draw(DrawList list, in Matrix4x4 toClip, Rect area, bool canBeHidden, Range selected)
    {
        var runs = list.runs[selected];
        if (runs.IsEmpty)
        {
            return;
        }
        var gl = Gl.api;
        gl.BindVertexArray(_vertexArray);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        gl.BufferData(BufferTargetARB.ArrayBuffer, list.vertices, BufferUsageARB.StreamDraw);
        // Everything is uploaded even for a few selected runs, because their Start and their
        // indices count from the beginning of the list.
        gl.BufferData(BufferTargetARB.ElementArrayBuffer, list.triangles, BufferUsageARB.StreamDraw);

        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        gl.DepthMask(false);
        gl.Disable(EnableCap.CullFace);
        gl.Enable(EnableCap.ScissorTest);
        // A tilted canvas may reach beyond the depth range.
        gl.Enable(EnableCap.DepthClamp);
        ShaderProgram? program = null;
        Material? material = null;
        var hasClearedStencil = false;
        foreach (ref readonly var run in runs)
        {
            var next = ShaderLibrary.Get(run.Material, run.Texture, run.Material is null ? ShaderVariant.BARE : ShaderVariant.Flat);
            // The first run always gets in here, as program is still null. A mere change of
            // texture that keeps the program needs no new uniforms.
            if (!ReferenceEquals(next, program) || !ReferenceEquals(run.Material, material))
            {
                if (run.Material?.stencil is { } stencil)
                {
                    // Cleared once per call, before the first stencil use, so that later runs can
                    // still test what earlier ones wrote. The clear obeys the stencil mask, hence
                    // the full mask before it.
                    if (!hasClearedStencil)
                    {
                        hasClearedStencil = true;
                        gl.StencilMask(0xFF);
                        gl.Clear(ClearBufferMask.StencilBufferBit);
                    }
                    stencil.Begin(gl);
                }
                else if (material?.stencil is not null)
                {
                    StencilState.End(gl);
                }
                (program, material) = (next, run.Material);
                program.Use();
                program.Set("toClip", toClip);
                program.Set("time", Shader.clock);
                program.Set("mainTexture", 0);
                program.Set("additive", material?.blend == BlendMode.Additive ? 1f : 0f);
                ShaderLibrary.Apply(program, material, 1);
            }
            if (run.Texture is not null)
            {
                Gl.Bind(0, run.Texture);
            }
            Clip(run.Clip is { } clip ? Intersect(clip, area) : area);
            if (run.IsDepthTested && canBeHidden)
            {
                gl.Enable(EnableCap.DepthTest);
            }
            else
            {
                gl.Disable(EnableCap.DepthTest);
            }
            // The offset is in bytes: a run that starts at index 6 begins at byte 24.
            gl.DrawElements(GLEnum.Triangles, (uint)(run.End - run.Start), GLEnum.UnsignedInt, (void*)(run.Start * sizeof(int)));
        }
        if (hasClearedStencil)
        {
            StencilState.End(gl);
        }
        gl.Disable(EnableCap.ScissorTest);
        gl.Disable(EnableCap.DepthClamp);
        // Depth clears obey this mask too, so it must be on again for whatever is drawn next.
        gl.DepthMask(true);
        gl.BindVertexArray(0);
    }

    public void Dispose()
    {
        Gl.api.DeleteVertexArray(_vertexArray);
        Gl.api.DeleteBuffer(_vertices);
        Gl.api.DeleteBuffer(_triangles);
    }

    private static Rect Intersect(Rect a, Rect b) =>
        Rect.MinMaxRect(Math.Max(a.xMin, b.xMin), Math.Max(a.yMin, b.yMin), Math.Min(a.xMax, b.xMax), Math.Min(a.yMax, b.yMax));

    private static void Clip(Rect area)
    {
        // Edges are rounded, not sizes, so adjoining areas meet without a gap: 10.4 to 20.6
        // becomes 10 to 21, 11 pixels wide.
        var (left, bottom) = ((int)MathF.Round(area.xMin), (int)MathF.Round(area.yMin));
        var (right, top) = ((int)MathF.Round(area.xMax), (int)MathF.Round(area.yMax));
        // Areas that don't overlap intersect to a negative size, which becomes 0 here and draws
        // nothing.
        Gl.api.Scissor(left, bottom, (uint)Math.Max(0, right - left), (uint)Math.Max(0, top - bottom));
    }
}
