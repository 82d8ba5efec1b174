using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>Draws what the cameras show.</summary>
internal sealed class Painter : IDisposable
{
    private readonly FlatPainter _flat = new();
    private readonly SolidPainter _solid = new();
    private readonly ShaderProgram _sky = ShaderProgram.TryCompile("sky", ShaderProgram.Read("sky.vert"), ShaderProgram.Read("sky.frag"))!;
    private readonly AntialiasingPass _pass = new();
    private readonly uint _nothing = Gl.api.GenVertexArray();
    private readonly List<CameraDrawList> _drawLists = [];
    private readonly CameraDrawList _single = new();
    private readonly FrameCache _unchanged = new();
    private readonly RenderQueue _seen = new();
    private readonly DrawList _overlays = new();
    private RenderTarget _window;
    private RenderTarget _kept;
    private bool _isDrawnAside;

    /// <summary>The part after which the window's edges are smoothed: any later, that would blur texts.</summary>
    private CameraDrawList.Part? _lastWithEdges;

    private uint WindowBuffer => _isDrawnAside ? _window.DrawingBuffer : 0;

    /// <summary>Draws all cameras; those that render into textures come first.</summary>
    public void DrawWindow(RenderModule scene)
    {
        var count = 0;
        foreach (var camera in scene.cameras)
        {
            if (camera.targetTexture != null)
            {
                Draw(camera, scene);
                continue;
            }
            if (count == _drawLists.Count)
            {
                _drawLists.Add(new CameraDrawList());
            }
            _drawLists[count++].Prepare(camera, scene);
        }
        var drawLists = CollectionsMarshal.AsSpan(_drawLists)[..count];
        _unchanged.Compare(drawLists);
        BeginWindow();
        _lastWithEdges = QualitySettings.windowSamples > 1 ? null : FirstWithEdges(drawLists);
        var next = _unchanged.Ready;
        if (next != default)
        {
            _kept.CopyTo(WindowBuffer);
        }
        if (_unchanged.ToKeep != default)
        {
            Draw(drawLists, next, _unchanged.ToKeep);
            next = _unchanged.ToKeep;
            _kept.Create(Screen.width, Screen.height, 1);
            _kept.CopyFrom(WindowBuffer);
        }
        Draw(drawLists, next, new Stop(count, 0, 0, 0));
        if (_isDrawnAside)
        {
            // Overlays are drawn into the window itself: their edges are smooth already.
            _window.CopyTo(0);
        }
    }

    /// <summary>Draws one camera, whether it is enabled or not.</summary>
    public void Draw(Camera camera, RenderModule scene)
    {
        _single.Prepare(camera, scene);
        Draw([_single], default, new Stop(1, 0, 0, 0));
    }

    /// <summary>Draws what lies over all cameras.</summary>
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
        _overlays.Clear();
        foreach (var item in _seen.loose)
        {
            _overlays.Add(item.Drawn!, false);
        }
        _flat.Draw(_overlays, Matrix4x4.Ortho(0, area.width, 0, area.height, -10000, 10000), area, false, Range.All);
    }

    public void Dispose()
    {
        _flat.Dispose();
        _solid.Dispose();
        _window.Delete();
        _kept.Delete();
        _sky.Dispose();
        _pass.Dispose();
        Gl.api.DeleteVertexArray(_nothing);
    }

    private void BeginWindow()
    {
        // Software rendering copies quickly between textures, but pixel by pixel to and from the window, which is upside down.
        _isDrawnAside = QualitySettings.windowSamples > 1 || Gl.isSoftware;
        if (_isDrawnAside)
        {
            _window.Create(Screen.width, Screen.height, QualitySettings.windowSamples);
        }
        Gl.api.BindFramebuffer(FramebufferTarget.Framebuffer, WindowBuffer);
        // Areas without a camera must not show the last frame.
        Gl.api.Disable(EnableCap.ScissorTest);
        Gl.api.ClearColor(0, 0, 0, 1);
        Gl.api.Clear(ClearBufferMask.ColorBufferBit);
    }

    private static CameraDrawList.Part? FirstWithEdges(ReadOnlySpan<CameraDrawList> drawLists)
    {
        foreach (var drawList in drawLists)
        {
            foreach (var part in drawList.Parts)
            {
                if (part.IsMain && part.Solids.groups.Count > 0)
                {
                    return part;
                }
            }
        }
        return null;
    }

    /// <summary>Draws everything between two stops.</summary>
    private void Draw(ReadOnlySpan<CameraDrawList> drawLists, Stop from, Stop to)
    {
        for (var i = from.Camera; i < to.Camera || i == to.Camera && (to.Part > 0 || to.Run > 0); i++)
        {
            Draw(drawLists[i], i == from.Camera ? (from.Part, from.Run) : default, i == to.Camera ? (to.Part, to.Run) : (drawLists[i].Parts.Length, 0));
        }
    }

    private void Draw(CameraDrawList drawList, (int Part, int Run) from, (int Part, int Run) to)
    {
        var camera = drawList.View.Camera;
        BeginTarget(camera);
        if (from == default)
        {
            Clear(camera);
        }
        // From far to near: each part has the whole depth buffer to itself.
        for (var i = from.Part; i < to.Part || i == to.Part && to.Run > 0; i++)
        {
            Draw(drawList, drawList.Parts[i], (i == from.Part ? from.Run : 0)..(i == to.Part ? to.Run : ^0));
        }
        if (camera.targetTexture != null)
        {
            camera.targetTexture.EndDrawing();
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
            Gl.api.BindFramebuffer(FramebufferTarget.Framebuffer, WindowBuffer);
        }
        var area = camera.pixelRect;
        Gl.api.Viewport((int)area.x, (int)area.y, (uint)area.width, (uint)area.height);
        // Clearing ignores the viewport, but not the scissor test.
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

    private void Draw(CameraDrawList drawList, CameraDrawList.Part part, Range runs)
    {
        var (camera, lighting) = (drawList.View.Camera, drawList.Lighting);
        var hasSolids = part.Solids.groups.Count > 0;
        if (hasSolids)
        {
            _solid.Load(part.Solids);
            Matrix4x4? toShadow = null;
            if (part.IsMain && lighting.Shadows)
            {
                var (center, radius) = drawList.MainSolids.Ball(drawList.View);
                toShadow = _solid.DrawShadows(part.Solids, center, radius, lighting.ToLight);
                BeginTarget(camera);
            }
            _solid.Draw(part.Solids, drawList.View, part.ToClip, lighting, toShadow);
            if (ReferenceEquals(part, _lastWithEdges))
            {
                _pass.Smooth(WindowBuffer, drawList.Solids, drawList.View, _nothing);
                BeginTarget(camera);
            }
        }
        _flat.Draw(part.Loose, part.ToClip, camera.pixelRect, hasSolids, runs);
        Gl.api.Enable(EnableCap.ScissorTest);
        Gl.api.DepthMask(true);
        // Only solid objects write to the depth buffer.
        if (hasSolids)
        {
            Gl.api.Clear(ClearBufferMask.DepthBufferBit);
        }
    }
}
