/*
 * Draws grouped solid objects from one uniform buffer that holds all their instances. Load fills
 * the buffer, DrawShadows renders depth from the light, and Draw paints surfaces, then outlines,
 * then transparent groups. The groups must not change between Load and the drawing: DrawGroups
 * doesn't store where each group begins, but works it out again with the same rounding. Draw keeps
 * its arguments in a field, from which Begin sets up the shader of each group.
 */
using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>Draws groups of solid objects: their shadows, their surfaces, their outlines.</summary>
internal sealed class SolidPainter : IDisposable
{
    /// <summary>
    /// Slot 0 holds the main texture and a material's other textures count up from 1, which leaves
    /// them slots 1 to 6.
    /// </summary>
    private const int ShadowSlot = 7;

    private readonly uint _things = Gl.api.GenBuffer();
    private readonly ShaderProgram _outline = Compile("outline", "OUTLINE");
    private readonly ShaderProgram _shadow = Compile("shadow");
    private ShadowMap _map = new(QualitySettings.shadowSide);
    private SolidInstance[] _all = new SolidInstance[1024];
    private Scene _scene;

    /// <summary>Uploads the groups, which are drawn until the next call.</summary>
    public void Load(SolidBatches solids)
    {
        // Each group begins at a multiple of 8: with groups of 5 and 9 items, the second begins at
        // 8 and the total is 24.
        var total = 0;
        foreach (var group in solids.groups)
        {
            // The shader can always access a full block.
            while (total + group.Count + MeshBuffer.MostCopies > _all.Length)
            {
                Array.Resize(ref _all, _all.Length * 2);
            }
            group.Items.AsSpan(0, group.Count).CopyTo(_all.AsSpan(total));
            total = Aligned(total + group.Count);
        }
        Gl.api.BindBuffer(BufferTargetARB.UniformBuffer, _things);
        // The extra block at the end lets the last group bind a full range without leaving the
        // buffer.
        Gl.api.BufferData<SolidInstance>(BufferTargetARB.UniformBuffer, _all.AsSpan(0, total + MeshBuffer.MostCopies), BufferUsageARB.StreamDraw);
    }

    /// <summary>Draws the shadow map and returns the matrix from the world to it. The caller has to bind its own target again.</summary>
    public Matrix4x4 DrawShadows(SolidBatches solids, Vector3 center, float radius, Vector3 toLight)
    {
        var gl = Gl.api;
        if (_map.Side != QualitySettings.shadowSide)
        {
            _map.Dispose();
            _map = new ShadowMap(QualitySettings.shadowSide);
        }
        var toShadow = _map.Place(center, radius, toLight);
        gl.Enable(EnableCap.DepthTest);
        // Clearing depth obeys this mask too, so it must be on before the map's Begin clears.
        gl.DepthMask(true);
        // Objects nearer to the light than the map's depth range are flattened onto its edge
        // instead of being cut off, so they still cast shadows.
        gl.Enable(EnableCap.DepthClamp);
        LeaveOutBacks();
        _map.Begin();
        _shadow.Use();
        _shadow.Set("toClip", toShadow);
        DrawGroups(solids, Pass.Shadow, _shadow);
        gl.Disable(EnableCap.DepthClamp);
        return toShadow;
    }

    public void Draw(SolidBatches solids, in CameraView view, in Matrix4x4 toClip, in Lighting lighting, Matrix4x4? toShadow)
    {
        var gl = Gl.api;
        // Begin reads this for every group, so it has to be set before the first DrawGroups.
        _scene = new Scene(view, toClip, lighting, toShadow);
        gl.Enable(EnableCap.DepthTest);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.DepthMask(true);
        gl.Disable(EnableCap.Blend);
        LeaveOutBacks();
        DrawGroups(solids, Pass.Surface);

        // The surfaces have to be in the depth buffer by now: they hide the parts of the outlines
        // that lie behind them.
        DrawOutlines(solids, view, toClip);

        gl.Enable(EnableCap.Blend);
        // Colors count as already multiplied by their alpha. A pixel with alpha 0 is thus purely
        // added to the picture.
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        // Transparent objects are still hidden by solid ones, but leave no depth, so they don't
        // hide each other.
        gl.DepthMask(false);
        DrawGroups(solids, Pass.Glass);
        gl.DepthMask(true);
    }

    public void Dispose()
    {
        Gl.api.DeleteBuffer(_things);
        _outline.Dispose();
        _shadow.Dispose();
        _map.Dispose();
    }

    /// <summary>
    /// Unlike materials' shaders, these have no other shader to fall back to, so a failure throws.
    /// </summary>
    private static ShaderProgram Compile(string fragment, string define = "") =>
        ShaderProgram.TryCompile(fragment, ShaderProgram.Read("solid.vert", define), ShaderProgram.Read(fragment + ".frag"))
        ?? throw new InvalidOperationException("The engine's default shader failed to compile on this graphics card.");

    private static void LeaveOutBacks()
    {
        Gl.api.Enable(EnableCap.CullFace);
        // The view matrix mirrors the world into OpenGL's right-handed space, so the corners of front faces run clockwise there.
        Gl.api.FrontFace(FrontFaceDirection.CW);
        Gl.api.CullFace(GLEnum.Back);
    }

    private enum Pass
    {
        Shadow,
        Surface,
        Outline,

        /// <summary>Transparent objects, after everything else.</summary>
        Glass,
    }

    private readonly record struct Scene(CameraView View, Matrix4x4 ToClip, Lighting Lighting, Matrix4x4? ToShadow);

    private void DrawOutlines(SolidBatches solids, in CameraView view, in Matrix4x4 toClip)
    {
        var area = view.Camera.pixelRect;
        // If the camera shows only a part of its view, outlines are enlarged as well.
        var scale = area.height / 720f / view.Camera.part.height;
        // Outlines are drawn a little farther back, so that there is none between touching parts of one figure.
        const float Behind = 0.06f;
        // In an orthographic view depth is linear, so the matrix's third row turns 0.06 world
        // units into clip depth. In perspective that factor varies with distance, so a fixed
        // amount is used.
        var push = view.Camera.orthographic ? Behind * Vector3.Dot(new(toClip.m20, toClip.m21, toClip.m22), view.Forward) : 0.0002f;
        // With front faces left out, only the far side of the enlarged shape is drawn, which shows
        // as a rim around the surface. Back faces are left out again afterwards, as the
        // transparent pass relies on it.
        Gl.api.CullFace(GLEnum.Front);
        _outline.Use();
        _outline.Set("toClip", toClip);
        // Clip space is 2 units across, so 2 / width is one pixel. At 1920 by 1080, a scale of 1.5
        // gives 3/1920 and 3/1080.
        _outline.Set("outlineScale", new Vector4(2 * scale / area.width, 2 * scale / area.height, push, 0));
        DrawGroups(solids, Pass.Outline, _outline);
        Gl.api.CullFace(GLEnum.Back);
    }

    /// <summary>
    /// Sets every shared uniform anew for each group, as groups can use different programs and each
    /// program keeps its own values.
    /// </summary>
    private ShaderProgram Begin(SolidBatches.Group group)
    {
        var scene = _scene;
        var material = group.Material;
        var variant = ShaderVariant.SOLID
            | (group.Trimmed ? ShaderVariant.TRIM : 0)
            | (QualitySettings.softShadows ? ShaderVariant.SOFT : 0);
        var program = ShaderLibrary.Get(material, material?.mainTexture, variant);
        var (view, lighting) = (scene.View, scene.Lighting);
        program.Use();
        program.Set("toClip", scene.ToClip);
        program.Set("toShadow", scene.ToShadow ?? Matrix4x4.identity);
        program.Set("shadowMap", ShadowSlot);
        // Without shadows this is 0 and the matrix is the identity; with a map of side 2048 it is
        // 1/2048.
        program.Set("shadowTexel", scene.ToShadow is null ? 0f : 1f / _map.Side);
        program.Set("time", Shader.clock);
        program.Set("mainTexture", 0);
        program.Set("additive", material?.blend == BlendMode.Additive ? 1f : 0f);
        program.Set("lit", material?.lit == false ? 0f : 1f);
        program.Set("toLight", lighting.ToLight);
        program.Set("keyColor", (Vector3)(Vector4)lighting.Key);
        program.Set("fillColor", (Vector3)(Vector4)lighting.Fill);
        program.Set("shadeColor", (Vector3)(Vector4)lighting.Shade);
        program.Set("eye", view.Position);
        program.Set("lookDirection", view.Forward);
        program.Set("isPerspective", view.Camera.orthographic ? 0f : 1f);
        ShaderLibrary.Apply(program, material, 1);
        _map.Bind(ShadowSlot);
        Gl.Bind(0, material?.mainTexture);
        return program;
    }

    /// <summary>
    /// Surface and Glass split the groups between them by transparency, while Shadow and Outline
    /// draw some groups a second time.
    /// </summary>
    private static bool BelongsTo(SolidBatches.Group group, Pass pass) => pass switch
    {
        Pass.Shadow => group.CastShadows,
        Pass.Outline => group.Outlined && !group.Transparent,
        _ => group.Transparent == (pass == Pass.Glass),
    };

    private unsafe void DrawGroups(SolidBatches solids, Pass pass, ShaderProgram? program = null)
    {
        var gl = Gl.api;
        var next = 0;
        foreach (var group in solids.groups)
        {
            var first = next;
            // Has to advance for skipped groups too, or later ones would read the wrong instances.
            next = Aligned(next + group.Count);
            if (!BelongsTo(group, pass))
            {
                continue;
            }
            var shader = program ?? Begin(group);
            var mesh = pass == Pass.Shadow ? group.Mesh.ofShadow ?? group.Mesh : group.Mesh;
            var buffer = mesh.buffer ??= new MeshBuffer();
            buffer.Prepare(mesh, group.Count);
            gl.BindVertexArray(buffer.Layout);
            // A block holds MostCopies instances, and a draw call covers up to buffer.Copies of
            // them. If these were 64 and 16, a group of 100 would take blocks of 64 and 36, the
            // second drawn as 16, 16 and 4. MostCopies must be a multiple of 8, so that each block
            // begins at an allowed offset.
            for (var done = 0; done < group.Count; done += MeshBuffer.MostCopies)
            {
                gl.BindBufferRange(BufferTargetARB.UniformBuffer, 0, _things,
                    (first + done) * sizeof(SolidInstance), (nuint)(MeshBuffer.MostCopies * sizeof(SolidInstance)));
                var count = Math.Min(MeshBuffer.MostCopies, group.Count - done);
                for (var i = 0; i < count; i += buffer.Copies)
                {
                    // Counts from the start of the bound block, not of the group.
                    shader.Set("firstInstance", i);
                    gl.DrawElements(GLEnum.Triangles, (uint)(buffer.IndexCount * Math.Min(buffer.Copies, count - i)), GLEnum.UnsignedInt, null);
                }
            }
        }
        // Otherwise index buffers bound later would be recorded in the last mesh's layout.
        gl.BindVertexArray(0);
    }

    /// <summary>Uniform blocks may only begin at every 256th byte, and so at every 8th instance.</summary>
    private static int Aligned(int place) => (place + 7) & ~7;
}
