using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>Draws groups of meshes with lighting (see <see cref="LitRenderer"/>): shadows, surfaces, outlines. Transparent ones only have surfaces.</summary>
internal sealed class MeshPainter : IDisposable
{
    private const int ShadowSlot = 7;

    private readonly uint _instanceBuffer = Gl.api.GenBuffer();
    private readonly ShaderProgram _outline = Compile("outline", "OUTLINE");
    private readonly ShaderProgram _shadow = Compile("shadow");
    private ShadowMap _shadowMap = new(QualitySettings.shadowMapSize);
    private MeshInstance[] _instances = new MeshInstance[1024];
    private SceneParameters _sceneParameters;

    /// <summary>After so many objects, software rendering is told to begin. Otherwise it would wait for the last one, with a processor core idle.</summary>
    private int _maxUndrawnCount;

    /// <summary>Uploads the groups for the methods that draw them.</summary>
    public void Upload(MeshBatches meshes)
    {
        var instanceCount = 0;
        foreach (var batch in meshes.batches)
        {
            // Leaves room behind the last batch, since each draw call binds a whole block of instances.
            while (instanceCount + batch.Count + MeshBuffer.MaxInstances > _instances.Length)
            {
                Array.Resize(ref _instances, _instances.Length * 2);
            }
            batch.Instances.AsSpan(0, batch.Count).CopyTo(_instances.AsSpan(instanceCount));
            instanceCount = AlignIndex(instanceCount + batch.Count);
        }
        // Each beginning takes time, too, so there are only about ten.
        _maxUndrawnCount = Math.Max(50, instanceCount / 10);
        Gl.api.BindBuffer(BufferTargetARB.UniformBuffer, _instanceBuffer);
        Gl.api.BufferData<MeshInstance>(
            BufferTargetARB.UniformBuffer, _instances.AsSpan(0, instanceCount + MeshBuffer.MaxInstances), BufferUsageARB.StreamDraw);
    }

    /// <summary>Draws the shadow map and returns the matrix from the world to it. The caller has to bind its own target again.</summary>
    public Matrix4x4 DrawShadows(MeshBatches meshes, Vector3 center, float radius, Vector3 toLight)
    {
        var gl = Gl.api;
        if (_shadowMap.Size != QualitySettings.shadowMapSize)
        {
            _shadowMap.Dispose();
            _shadowMap = new ShadowMap(QualitySettings.shadowMapSize);
        }
        var toShadow = _shadowMap.GetMatrix(center, radius, toLight);
        gl.Enable(EnableCap.DepthTest);
        gl.DepthMask(true);
        gl.Enable(EnableCap.DepthClamp);
        CullBackFaces();
        _shadowMap.Begin();
        _shadow.Use();
        _shadow.Set("toClip", toShadow);
        DrawBatches(meshes, Pass.Shadow, _shadow);
        gl.Disable(EnableCap.DepthClamp);
        return toShadow;
    }

    public void Draw(MeshBatches meshes, in CameraView view, in Matrix4x4 toClip, in Lighting lighting, Matrix4x4? toShadow)
    {
        var gl = Gl.api;
        _sceneParameters = new SceneParameters(view, toClip, lighting, toShadow);
        gl.Enable(EnableCap.DepthTest);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.DepthMask(true);
        gl.Disable(EnableCap.Blend);
        CullBackFaces();
        DrawBatches(meshes, Pass.Surface);

        DrawOutlines(meshes, view, toClip);

        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        gl.DepthMask(false);
        DrawBatches(meshes, Pass.Transparent);
        gl.DepthMask(true);
    }

    public void Dispose()
    {
        Gl.api.DeleteBuffer(_instanceBuffer);
        _outline.Dispose();
        _shadow.Dispose();
        _shadowMap.Dispose();
    }

    private static ShaderProgram Compile(string fragment, string symbol = "") =>
        ShaderProgram.TryCompile(fragment, ShaderProgram.Read("mesh.vert", symbol), ShaderProgram.Read(fragment + ".frag"))
        ?? throw new InvalidOperationException("The engine's default shader failed to compile on this graphics card.");

    private static void CullBackFaces()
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

        /// <summary>Transparent objects, after the opaque ones.</summary>
        Transparent,
    }

    private readonly record struct SceneParameters(CameraView View, Matrix4x4 ToClip, Lighting Lighting, Matrix4x4? ToShadow);

    private void DrawOutlines(MeshBatches meshes, in CameraView view, in Matrix4x4 toClip)
    {
        var area = view.Camera.pixelRect;
        // If the camera shows only a part of its view, outlines are enlarged, too.
        var scale = area.height / 720f / view.Camera.visiblePart.height;
        // Outlines are drawn a little farther back, so that none is visible between touching parts of one figure.
        const float OutlineDistance = 0.06f;
        var depthOffset = view.Camera.orthographic ? OutlineDistance * Vector3.Dot(new(toClip.m20, toClip.m21, toClip.m22), view.Forward) : 0.0002f;
        Gl.api.CullFace(GLEnum.Front);
        _outline.Use();
        _outline.Set("toClip", toClip);
        _outline.Set("outlineScale", new Vector4(2 * scale / area.width, 2 * scale / area.height, depthOffset, 0));
        DrawBatches(meshes, Pass.Outline, _outline);
        Gl.api.CullFace(GLEnum.Back);
    }

    private ShaderProgram UseProgram(MeshBatches.Batch batch)
    {
        var sceneParameters = _sceneParameters;
        var material = batch.Material;
        // The trim is a rim of another color along the top.
        var variant = ShaderVariant.MESH
            | (batch.HasTrim ? ShaderVariant.TRIM : 0)
            | (QualitySettings.softShadows ? ShaderVariant.SOFT : 0);
        var program = ShaderLibrary.Get(material, material?.mainTexture, variant);
        var (view, lighting) = (sceneParameters.View, sceneParameters.Lighting);
        program.Use();
        program.Set("toClip", sceneParameters.ToClip);
        program.Set("toShadow", sceneParameters.ToShadow ?? Matrix4x4.identity);
        program.Set("shadowMap", ShadowSlot);
        program.Set("shadowTexel", sceneParameters.ToShadow is null ? 0f : 1f / _shadowMap.Size);
        program.Set("time", Shader.clock);
        program.Set("mainTexture", 0);
        program.Set("additive", material?.blend == BlendMode.Additive ? 1f : 0f);
        program.Set("lit", material?.lit == false ? 0f : 1f);
        program.Set("toLight", lighting.ToLight);
        program.Set("keyColor", (Vector3)(Vector4)lighting.KeyColor);
        program.Set("fillColor", (Vector3)(Vector4)lighting.FillColor);
        program.Set("shadeColor", (Vector3)(Vector4)lighting.ShadeColor);
        program.Set("eye", view.Position);
        program.Set("lookDirection", view.Forward);
        program.Set("isPerspective", view.Camera.orthographic ? 0f : 1f);
        ShaderLibrary.Apply(program, material, 1);
        _shadowMap.Bind(ShadowSlot);
        Gl.Bind(0, material?.mainTexture);
        return program;
    }

    private static bool IsDrawnIn(MeshBatches.Batch batch, Pass pass) => pass switch
    {
        Pass.Shadow => batch.CastShadows,
        Pass.Outline => batch.Outlined && !batch.Transparent,
        _ => batch.Transparent == (pass == Pass.Transparent),
    };

    private unsafe void DrawBatches(MeshBatches meshes, Pass pass, ShaderProgram? program = null)
    {
        var gl = Gl.api;
        var (next, undrawnCount) = (0, 0);
        foreach (var batch in meshes.batches)
        {
            var first = next;
            next = AlignIndex(next + batch.Count);
            if (!IsDrawnIn(batch, pass))
            {
                continue;
            }
            var shader = program ?? UseProgram(batch);
            var mesh = pass == Pass.Shadow ? batch.Mesh.shadowMesh ?? batch.Mesh : batch.Mesh;
            var buffer = mesh.buffer ??= new MeshBuffer();
            buffer.Prepare(mesh, batch.Count);
            gl.BindVertexArray(buffer.VertexArray);
            for (var drawn = 0; drawn < batch.Count; drawn += MeshBuffer.MaxInstances)
            {
                gl.BindBufferRange(BufferTargetARB.UniformBuffer, 0, _instanceBuffer,
                    (first + drawn) * sizeof(MeshInstance), (nuint)(MeshBuffer.MaxInstances * sizeof(MeshInstance)));
                var count = Math.Min(MeshBuffer.MaxInstances, batch.Count - drawn);
                // The buffer holds copies of the mesh, so that one call draws several instances.
                for (var i = 0; i < count; i += buffer.MeshCopies)
                {
                    shader.Set("firstInstance", i);
                    gl.DrawElements(GLEnum.Triangles, (uint)(buffer.IndexCount * Math.Min(buffer.MeshCopies, count - i)), GLEnum.UnsignedInt, null);
                }
                undrawnCount += count;
                if (Gl.isSoftware && undrawnCount >= _maxUndrawnCount)
                {
                    gl.Flush();
                    undrawnCount = 0;
                }
            }
        }
        gl.BindVertexArray(0);
    }

    /// <summary>Uniform blocks may only begin at every 256th byte, and so at every 8th instance.</summary>
    private static int AlignIndex(int index) => (index + 7) & ~7;
}
