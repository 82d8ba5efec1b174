/*
 * Draws the cameras of a frame and the canvases over them. DrawWindow renders texture cameras at
 * once, prepares a draw list for each of the others and asks the frame cache how much of an
 * earlier picture can be reused. The overloads of Draw then go from cameras to depth slices to
 * meshes and loose triangles, between two resume points whose end is exclusive. Window cameras
 * share one framebuffer, which BeginWindow chooses; DrawOverlays draws into the window itself and
 * so has to come after DrawWindow.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>Draws what the cameras show.</summary>
internal sealed class Painter : IDisposable
{
    private readonly DrawListPainter _drawListPainter = new();
    private readonly MeshPainter _meshPainter = new();
    private readonly ShaderProgram _sky = ShaderProgram.TryCompile("sky", ShaderProgram.Read("sky.vert"), ShaderProgram.Read("sky.frag"))!;
    private readonly AntialiasingPass _antialiasing = new();
    /// <summary>
    /// Has no attributes: OpenGL's core profile demands a bound vertex array even if the shader
    /// reads no vertex data.
    /// </summary>
    private readonly uint _emptyVertexArray = Gl.api.GenVertexArray();
    /// <summary>
    /// Kept between frames for reuse; only the first ones, one per window camera, are valid in the
    /// current frame.
    /// </summary>
    private readonly List<CameraDrawList> _drawLists = [];
    private readonly CameraDrawList _singleDrawList = new();
    private readonly FrameCache _frameCache = new();
    private readonly VisibleObjects _overlayItems = new();
    private readonly DrawList _overlayTriangles = new();
    /// <summary>
    /// RenderTarget is a mutable struct, so these two fields must not be readonly: creating one
    /// would then change a copy.
    /// </summary>
    private RenderTarget _offscreenFrame;
    private RenderTarget _cachedFrame;
    private bool _isOffscreen;

    /// <summary>The slice of the view after which the edges of meshes are smoothed. Smoothing after any later slice would blur texts.</summary>
    private CameraDrawList.DepthSlice? _antialiasedSlice;

    private uint CameraFramebuffer => _isOffscreen ? _offscreenFrame.DrawingBuffer : 0;

    /// <summary>Draws all cameras; those that render into textures come first.</summary>
    public void DrawWindow(RenderModule renderModule)
    {
        var count = 0;
        foreach (var camera in renderModule.cameras)
        {
            if (camera.targetTexture != null)
            {
                Draw(camera, renderModule);
                continue;
            }
            if (count == _drawLists.Count)
            {
                _drawLists.Add(new CameraDrawList());
            }
            _drawLists[count++].Prepare(camera, renderModule);
        }
        var drawLists = CollectionsMarshal.AsSpan(_drawLists)[..count];
        // Has to run before BeginWindow, which already reads ReuseEnd.
        _frameCache.Compare(drawLists);
        BeginWindow();
        _antialiasedSlice = QualitySettings.windowSamples > 1 ? null : FindAntialiasedSlice(drawLists);
        var resumePoint = _frameCache.ReuseEnd;
        // The part up to CacheEnd is drawn first and its picture stored, so that a later frame can
        // begin with it. CopyFrom leaves the cache bound, but Draw binds the camera's target again
        // before it goes on.
        if (_frameCache.CacheEnd != default)
        {
            Draw(drawLists, resumePoint, _frameCache.CacheEnd);
            resumePoint = _frameCache.CacheEnd;
            _cachedFrame.CreateForWindow();
            _cachedFrame.CopyFrom(CameraFramebuffer);
        }
        // The end is exclusive: index count without any slices means all of the cameras before it.
        Draw(drawLists, resumePoint, new ResumePoint(count, 0, 0, 0));
        if (_isOffscreen)
        {
            // Overlays are drawn into the window itself: their edges are smooth already.
            _offscreenFrame.CopyTo(0);
        }
    }

    /// <summary>Draws one camera, whether it is enabled or not.</summary>
    public void Draw(Camera camera, RenderModule renderModule)
    {
        _singleDrawList.Prepare(camera, renderModule);
        Draw([_singleDrawList], default, new ResumePoint(1, 0, 0, 0));
    }

    /// <summary>Draws the canvases that lie over all cameras.</summary>
    public void DrawOverlays(RenderModule renderModule)
    {
        _overlayItems.CollectOverlays(renderModule);
        if (_overlayItems.loose.Count == 0)
        {
            return;
        }
        var area = new Rect(0, 0, Screen.width, Screen.height);
        Gl.api.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        Gl.api.Viewport(0, 0, (uint)Screen.width, (uint)Screen.height);
        _overlayTriangles.Clear();
        foreach (var item in _overlayItems.loose)
        {
            _overlayTriangles.Add(item.Drawable!, isDepthTested: false);
        }
        _drawListPainter.Draw(_overlayTriangles, Matrix4x4.Ortho(0, area.width, 0, area.height, -10000, 10000), area, canBeHidden: false, Range.All);
    }

    public void Dispose()
    {
        _drawListPainter.Dispose();
        _meshPainter.Dispose();
        _offscreenFrame.Delete();
        _cachedFrame.Delete();
        _sky.Dispose();
        _antialiasing.Dispose();
        Gl.api.DeleteVertexArray(_emptyVertexArray);
    }

    /// <summary>
    /// Leaves the camera framebuffer with either the cached picture or black. The offscreen frame
    /// has to be created first, since CameraFramebuffer refers to it.
    /// </summary>
    private void BeginWindow()
    {
        // With software rendering, antialiasing reads the frame itself, not a copy. It can't read the window.
        _isOffscreen = QualitySettings.windowSamples > 1 || Gl.isSoftware;
        if (_isOffscreen)
        {
            _offscreenFrame.CreateForWindow(QualitySettings.windowSamples);
        }
        if (_frameCache.ReuseEnd != default)
        {
            _cachedFrame.CopyTo(CameraFramebuffer);
            return;
        }
        Gl.api.BindFramebuffer(FramebufferTarget.Framebuffer, CameraFramebuffer);
        // Areas without a camera must not show the last frame.
        Gl.api.Disable(EnableCap.ScissorTest);
        Gl.api.ClearColor(0, 0, 0, 1);
        Gl.api.Clear(ClearBufferMask.ColorBufferBit);
    }

    /// <summary>
    /// Finds the first main slice with meshes among all window cameras, so at most one of their
    /// slices is smoothed per frame.
    /// </summary>
    private static CameraDrawList.DepthSlice? FindAntialiasedSlice(ReadOnlySpan<CameraDrawList> drawLists)
    {
        foreach (var drawList in drawLists)
        {
            foreach (var slice in drawList.Slices)
            {
                if (slice.IsMain && slice.Meshes.batches.Count > 0)
                {
                    return slice;
                }
            }
        }
        return null;
    }

    /// <summary>Draws everything between two resume points. A run is a series of loose triangles that are drawn together.</summary>
    private void Draw(ReadOnlySpan<CameraDrawList> drawLists, ResumePoint from, ResumePoint to)
    {
        // The last camera is included only if a part of it is wanted: an end at camera 1, slice 2,
        // run 0 draws camera 0 fully and slices 0 and 1 of camera 1, while slice 0, run 0 stops
        // after camera 0.
        for (var i = from.CameraIndex; i < to.CameraIndex || i == to.CameraIndex && (to.SliceIndex > 0 || to.TriangleRunIndex > 0); i++)
        {
            Draw(drawLists[i], i == from.CameraIndex ? (from.SliceIndex, from.TriangleRunIndex) : default, i == to.CameraIndex
                ? (to.SliceIndex, to.TriangleRunIndex)
                : (drawLists[i].Slices.Length, 0));
        }
    }

    private void Draw(CameraDrawList drawList, (int Slice, int Run) from, (int Slice, int Run) to)
    {
        var camera = drawList.View.Camera;
        BeginTarget(camera);
        // Only a camera that is drawn from its beginning is cleared; a resumed one has to keep
        // what is already there.
        if (from == default)
        {
            Clear(camera);
        }
        // From far to near.
        for (var i = from.Slice; i < to.Slice || i == to.Slice && to.Run > 0; i++)
        {
            // An end of (2, 3) draws slices 0 and 1 fully, then runs 0 to 2 of slice 2.
            Draw(drawList, drawList.Slices[i], (i == from.Slice ? from.Run : 0)..(i == to.Slice ? to.Run : ^0));
        }
        if (camera.targetTexture != null)
        {
            camera.targetTexture.EndDrawing();
        }
    }

    /// <summary>
    /// Binds the camera's target and limits drawing to its area. Has to be called again after each
    /// step that may bind another framebuffer, such as shadows and smoothing.
    /// </summary>
    private void BeginTarget(Camera camera)
    {
        if (camera.targetTexture != null)
        {
            camera.targetTexture.BeginDrawing();
        }
        else
        {
            Gl.api.BindFramebuffer(FramebufferTarget.Framebuffer, CameraFramebuffer);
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
        // Other flags leave the colors as they are. Depth is not cleared here, but for each slice
        // with meshes.
        switch (camera.clearFlags)
        {
            case CameraClearFlags.SolidColor:
                var color = camera.backgroundColor;
                // Colors are stored multiplied by alpha, to match the blending in MeshPainter: red
                // 1 with alpha 0.5 is cleared to 0.5.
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
                gl.BindVertexArray(_emptyVertexArray);
                gl.DrawArrays(GLEnum.Triangles, 0, 3);
                break;
        }
    }

    private void Draw(CameraDrawList drawList, CameraDrawList.DepthSlice slice, Range runs)
    {
        var (camera, lighting) = (drawList.View.Camera, drawList.Lighting);
        var hasMeshes = slice.Meshes.batches.Count > 0;
        if (hasMeshes)
        {
            // Comes before shadows and surfaces, since both read their instances from this upload.
            _meshPainter.Upload(slice.Meshes);
            Matrix4x4? toShadow = null;
            if (slice.IsMain && lighting.HasShadows)
            {
                var (center, radius) = drawList.MainDepthSlice.GetBoundingSphere(drawList.View);
                toShadow = _meshPainter.DrawShadows(slice.Meshes, center, radius, lighting.ToLight);
                BeginTarget(camera);
            }
            // Each slice of the view has the whole depth buffer to itself. Only meshes write to it.
            Gl.api.Clear(ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit);
            _meshPainter.Draw(slice.Meshes, drawList.View, slice.ToClip, lighting, toShadow);
            // Has to happen between the meshes and the loose triangles, so that the latter stay
            // sharp.
            if (ReferenceEquals(slice, _antialiasedSlice))
            {
                _antialiasing.Smooth(_isOffscreen ? _offscreenFrame : default, drawList.Meshes, drawList.View, _emptyVertexArray);
                BeginTarget(camera);
            }
        }
        // Without meshes the depth buffer was not cleared and may hold the depths of another
        // slice, so these triangles can be hidden only if hasMeshes is true.
        _drawListPainter.Draw(slice.Loose, slice.ToClip, camera.pixelRect, hasMeshes, runs);
    }
}
