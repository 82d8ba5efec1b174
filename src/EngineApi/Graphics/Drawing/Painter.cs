using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>Makes the pictures of the cameras.</summary>
internal sealed class Painter : IDisposable
{
    private readonly FlatPainter _flat = new();
    private readonly List<IDrawnInOrder> _seen = [];

    public void Draw(Camera camera, List<IDrawnInOrder> loose, DrawList list)
    {
        var gl = Gl.api;
        if (camera.targetTexture is { isDestroyed: false } target)
        {
            target.BeginDrawing();
        }
        else
        {
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        }
        var area = camera.pixelRect;
        gl.Viewport((int)area.x, (int)area.y, (uint)area.width, (uint)area.height);
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor((int)area.x, (int)area.y, (uint)area.width, (uint)area.height);
        var color = camera.backgroundColor;
        gl.ClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
        gl.DepthMask(true);
        if (camera.clearFlags != CameraClearFlags.Nothing)
        {
            gl.Clear(camera.clearFlags == CameraClearFlags.Depth ? ClearBufferMask.DepthBufferBit : ClearBufferMask.DepthBufferBit | ClearBufferMask.ColorBufferBit);
        }

        DrawLoose(loose.Where(item => !item.isOverlay && (item.camera is null || item.camera == camera) && (camera.cullingMask >> item.layer & 1) != 0), list,
            camera.projectionMatrix * camera.worldToCameraMatrix, area);
        if (camera.targetTexture != null)
        {
            camera.targetTexture.EndDrawing();
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        }
    }

    public void DrawOverlays(List<IDrawnInOrder> loose, DrawList list)
    {
        var area = new Rect(0, 0, Screen.width, Screen.height);
        Gl.api.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        Gl.api.Viewport(0, 0, (uint)Screen.width, (uint)Screen.height);
        DrawLoose(loose.Where(item => item.isOverlay), list, Matrix4x4.Ortho(0, area.width, 0, area.height, -10000, 10000), area);
    }

    public void Dispose() => _flat.Dispose();

    private void DrawLoose(IEnumerable<IDrawnInOrder> loose, DrawList list, in Matrix4x4 toClip, Rect area)
    {
        _seen.Clear();
        _seen.AddRange(loose.OrderBy(item => item.sortingLayerID).ThenBy(item => item.sortingOrder));
        list.Clear();
        foreach (var item in _seen)
        {
            item.Draw(list);
            list.clip = null;
            list.isDepthTested = false;
        }
        _flat.Draw(list, toClip, area);
    }
}
