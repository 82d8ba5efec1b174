using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>Makes the pictures of the cameras.</summary>
internal sealed class Painter : IDisposable
{
    private const float DepthMargin = 1;

    private readonly FlatPainter _flat = new();
    private readonly SolidPainter _solid = new();
    private readonly ShaderProgram _sky = ShaderProgram.TryCompile("sky", ShaderProgram.Read("sky.vert"), ShaderProgram.Read("sky.frag"))!;
    private readonly EdgeSmoother _smoother = new();
    private readonly uint _nothing = Gl.api.GenVertexArray();
    private readonly Sightings _seen = new();
    private readonly SolidList _solids = new();
    private readonly DrawList _list = new();
    private RenderTarget _window;
    private bool _isSmoothed;

    /// <summary>In this picture: letters that are there already would suffer.</summary>
    private bool _hasSmoothedEdges;

    /// <summary>Before the cameras that draw into the window.</summary>
    public void BeginWindow()
    {
        _isSmoothed = _hasSmoothedEdges = QualitySettings.windowSamples > 1;
        if (_isSmoothed)
        {
            _window.Create(Screen.width, Screen.height, QualitySettings.windowSamples);
        }
        BindWindow();
        // Where no camera draws there must be nothing left of the last picture.
        Gl.api.Disable(EnableCap.ScissorTest);
        Gl.api.ClearColor(0, 0, 0, 1);
        Gl.api.Clear(ClearBufferMask.ColorBufferBit);
    }

    /// <summary>Before what lies over all cameras, which has smooth edges by itself.</summary>
    public void FinishWindow()
    {
        if (_isSmoothed)
        {
            _window.CopyTo(0);
        }
    }

    public void Draw(Camera camera, RenderModule scene)
    {
        var view = new CameraView(camera);
        var lighting = Lighting.Of(scene.lights);
        _seen.Collect(view, scene);
        BeginTarget(camera);
        Clear(camera);
        // From far to near: each slice has the whole depth buffer to itself.
        for (var i = _seen.slices.Count - 1; i >= 0; i--)
        {
            DrawSlice(camera, view, lighting, _seen.slices[i], i == _seen.mainSlice);
        }
        if (camera.targetTexture != null)
        {
            camera.targetTexture.EndDrawing();
        }
    }

    /// <summary>What lies over all cameras.</summary>
    public void DrawOverlays(RenderModule scene)
    {
        _seen.CollectOverlays(scene);
        if (_seen.loose.Count == 0)
        {
            return;
        }
        var area = new Rect(0, 0, Screen.width, Screen.height);
        Gl.api.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        Gl.api.Viewport(0, 0, (uint)Screen.width, (uint)Screen.height);
        _list.Clear();
        foreach (var item in _seen.loose)
        {
            Add(item.Drawn!, false);
        }
        _flat.Draw(_list, Matrix4x4.Ortho(0, area.width, 0, area.height, -10000, 10000), area, false);
    }

    public void Dispose()
    {
        _flat.Dispose();
        _solid.Dispose();
        _window.Delete();
        _sky.Dispose();
        _smoother.Dispose();
        Gl.api.DeleteVertexArray(_nothing);
    }

    private void BindWindow()
    {
        if (_isSmoothed)
        {
            _window.BeginDrawing();
        }
        else
        {
            Gl.api.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        }
    }

    private void BeginTarget(Camera camera)
    {
        if (camera.targetTexture != null)
        {
            camera.targetTexture.BeginDrawing();
        }
        else
        {
            BindWindow();
        }
        var area = camera.pixelRect;
        Gl.api.Viewport((int)area.x, (int)area.y, (uint)area.width, (uint)area.height);
        // Clearing ignores the viewport, but not this.
        Gl.api.Enable(EnableCap.ScissorTest);
        Gl.api.Scissor((int)area.x, (int)area.y, (uint)area.width, (uint)area.height);
    }

    private void Clear(Camera camera)
    {
        var gl = Gl.api;
        gl.DepthMask(true);
        switch (camera.clearFlags)
        {
            case CameraClearFlags.SolidColor:
                var color = camera.backgroundColor;
                gl.ClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
                gl.Clear(ClearBufferMask.ColorBufferBit);
                break;
            case CameraClearFlags.Skybox:
                gl.Disable(EnableCap.DepthTest);
                gl.Disable(EnableCap.Blend);
                gl.Disable(EnableCap.CullFace);
                _sky.Use();
                _sky.Set("lowColor", (Vector4)camera.backgroundColor);
                _sky.Set("highColor", (Vector4)camera.skyColor);
                gl.BindVertexArray(_nothing);
                gl.DrawArrays(GLEnum.Triangles, 0, 3);
                break;
        }
        if (camera.clearFlags != CameraClearFlags.Nothing)
        {
            gl.Clear(ClearBufferMask.DepthBufferBit);
        }
    }

    private void DrawSlice(Camera camera, in CameraView view, in Lighting lighting, Slice slice, bool withShadows)
    {
        var toClip = view.ToClip(slice.Near - DepthMargin, slice.Far + DepthMargin);
        _seen.Group(slice, view, _solids);
        if (_solids.groups.Count > 0)
        {
            _solid.Load(_solids);
            Matrix4x4? toShadow = null;
            if (withShadows && lighting.Shadows)
            {
                var (center, radius) = slice.Ball(view);
                toShadow = _solid.DrawShadows(_solids, center, radius, lighting.ToLight);
                BeginTarget(camera);
            }
            _solid.Draw(_solids, view, toClip, lighting, toShadow);
            if (withShadows && camera.targetTexture == null && !_hasSmoothedEdges)
            {
                _hasSmoothedEdges = true;
                _smoother.Smooth(_seen.solids, view, _nothing);
                BeginTarget(camera);
            }
        }
        _list.Clear();
        foreach (var item in _seen.loose)
        {
            if (!slice.Holds(item))
            {
                continue;
            }
            if (item.Renderer is { } renderer)
            {
                _list.isDepthTested = true;
                renderer.Draw(_list, view);
            }
            else
            {
                Add(item.Drawn!, true);
            }
        }
        _flat.Draw(_list, toClip, camera.pixelRect, _solids.groups.Count > 0);
        Gl.api.Enable(EnableCap.ScissorTest);
        Gl.api.DepthMask(true);
        // Only solid things write depths.
        if (_solids.groups.Count > 0)
        {
            Gl.api.Clear(ClearBufferMask.DepthBufferBit);
        }
    }

    private void Add(IDrawnInOrder item, bool isDepthTested)
    {
        (_list.clip, _list.isDepthTested) = (null, isDepthTested);
        item.Draw(_list);
        _list.clip = null;
    }
}
