using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>The scene's depth as seen from the light: what lies behind the nearest surface is in the shade.</summary>
internal sealed class ShadowMap : IDisposable
{
    private readonly uint _texture;
    private readonly uint _framebuffer;

    public ShadowMap(int size)
    {
        Size = size;
        var gl = Gl.api;
        _texture = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, _texture);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.DepthComponent24, (uint)size, (uint)size, 0,
            PixelFormat.DepthComponent, PixelType.UnsignedInt, ReadOnlySpan<byte>.Empty);
        Gl.SetSampling(_texture, FilterMode.Bilinear, TextureWrapMode.Clamp);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareMode, (int)GLEnum.CompareRefToTexture);

        _framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, _texture, 0);
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
    }

    public int Size { get; }

    /// <summary>The matrix from the world to the shadow map, which covers the given sphere.</summary>
    public Matrix4x4 GetMatrix(Vector3 center, float radius, Vector3 toLight)
    {
        // The edges of ground pieces run along z: with the shadow map's rows in that direction, their shadows have straight edges, not jagged ones.
        var rotation = Quaternion.LookRotation(-toLight, Vector3.Cross(-toLight, Vector3.forward));
        // The shadow map moves by whole pixels only, or the edges of shadows would crawl.
        var local = Quaternion.Inverse(rotation) * center;
        var pixel = radius * 2 / Size;
        local = new Vector3(MathF.Round(local.x / pixel) * pixel, MathF.Round(local.y / pixel) * pixel, local.z);
        var view = Matrix4x4.TRS(rotation * local, rotation, Vector3.one).inverse;
        return new Matrix4x4
        {
            m00 = 1 / radius, m11 = 1 / radius, m22 = 1 / (radius * 2), m33 = 1,
        } * view;
    }

    public void Begin()
    {
        Gl.api.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffer);
        Gl.api.Viewport(0, 0, (uint)Size, (uint)Size);
        Gl.api.Disable(EnableCap.ScissorTest);
        Gl.api.Clear(ClearBufferMask.DepthBufferBit);
    }

    public void Bind(int slot)
    {
        Gl.api.ActiveTexture(TextureUnit.Texture0 + slot);
        Gl.api.BindTexture(TextureTarget.Texture2D, _texture);
    }

    public void Dispose()
    {
        Gl.api.DeleteTexture(_texture);
        Gl.api.DeleteFramebuffer(_framebuffer);
    }
}
