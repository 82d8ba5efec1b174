using Silk.NET.OpenGL;

namespace EngineApi;

/// <summary>A texture to draw into. For smooth edges, drawing goes into a multisampled framebuffer, which is then averaged into the texture.</summary>
internal struct RenderTarget
{
    private uint _multisampleFramebuffer;
    private uint _multisampleColor;
    private uint _depth;
    private (int Width, int Height, int Samples) _createdFor;

    public uint Texture { get; private set; }

    public uint Framebuffer { get; private set; }

    /// <summary>
    /// Creates it for the whole window. With software rendering it gets the same layout, with the top row and blue first: copies between different layouts
    /// take ten times as long.
    /// </summary>
    public void CreateForWindow(int samples = 1) => Create(Screen.width, Screen.height, samples, Gl.canFlipRows);

    public void Create(int width, int height, int samples, bool hasWindowLayout = false)
    {
        if (Texture != 0)
        {
            if (_createdFor == (width, height, samples))
            {
                return;
            }
            Delete();
        }
        _createdFor = (width, height, samples);
        var gl = Gl.api;
        samples = Math.Min(samples, gl.GetInteger(GLEnum.MaxSamples));
        var (columns, rows) = ((uint)width, (uint)height);
        Texture = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, Texture);
        // Only without a size in its name does the internal format follow the other one.
        var (storedFormat, format) = hasWindowLayout ? (InternalFormat.Rgba, PixelFormat.Bgra) : (InternalFormat.Rgba8, PixelFormat.Rgba);
        gl.TexImage2D(TextureTarget.Texture2D, 0, storedFormat, columns, rows, 0, format, PixelType.UnsignedByte, ReadOnlySpan<byte>.Empty);
        Gl.SetSampling(Texture, FilterMode.Bilinear, TextureWrapMode.Clamp);

        Framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Framebuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, Texture, 0);
        if (hasWindowLayout)
        {
            const FramebufferParameterName FlipY = (FramebufferParameterName)0x8BBB;
            gl.FramebufferParameter(FramebufferTarget.Framebuffer, FlipY, 1);
        }
        if (samples > 1)
        {
            _multisampleFramebuffer = gl.GenFramebuffer();
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, _multisampleFramebuffer);
            _multisampleColor = gl.GenRenderbuffer();
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, _multisampleColor);
            gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)samples, InternalFormat.Rgba8, columns, rows);
            gl.FramebufferRenderbuffer(
                FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, RenderbufferTarget.Renderbuffer, _multisampleColor);
        }
        _depth = gl.GenRenderbuffer();
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, _depth);
        gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, samples > 1 ? (uint)samples : 0, InternalFormat.Depth24Stencil8, columns, rows);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, RenderbufferTarget.Renderbuffer, _depth);
    }

    public readonly uint DrawingBuffer => _multisampleFramebuffer != 0 ? _multisampleFramebuffer : Framebuffer;

    public readonly void BeginDrawing() => Gl.api.BindFramebuffer(FramebufferTarget.Framebuffer, DrawingBuffer);

    /// <summary>Copies the multisampled framebuffer into the texture.</summary>
    public readonly void Resolve()
    {
        if (_multisampleFramebuffer != 0)
        {
            CopyTo(Framebuffer);
        }
    }

    /// <summary>Copies its content into another framebuffer of the same size; 0 for the window.</summary>
    public readonly void CopyTo(uint framebuffer) => Copy(DrawingBuffer, framebuffer);

    /// <summary>Copies the content of another framebuffer of the same size.</summary>
    public readonly void CopyFrom(uint framebuffer) => Copy(framebuffer, DrawingBuffer);

    /// <summary>Copies a part of it to the same position in another framebuffer.</summary>
    public readonly void CopyTo(uint framebuffer, int x, int y, int width, int height) => Copy(DrawingBuffer, framebuffer, x, y, width, height);

    private readonly void Copy(uint from, uint to) => Copy(from, to, 0, 0, _createdFor.Width, _createdFor.Height);

    private static void Copy(uint from, uint to, int x, int y, int width, int height)
    {
        Gl.api.Disable(EnableCap.ScissorTest);
        Gl.api.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from);
        Gl.api.BindFramebuffer(FramebufferTarget.DrawFramebuffer, to);
        Gl.api.BlitFramebuffer(x, y, x + width, y + height, x, y, x + width, y + height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        Gl.api.BindFramebuffer(FramebufferTarget.Framebuffer, to);
    }

    public void Delete()
    {
        if (Texture != 0 && Gl.isReady)
        {
            var gl = Gl.api;
            gl.DeleteTexture(Texture);
            gl.DeleteFramebuffer(Framebuffer);
            gl.DeleteRenderbuffer(_depth);
            if (_multisampleFramebuffer != 0)
            {
                gl.DeleteFramebuffer(_multisampleFramebuffer);
                gl.DeleteRenderbuffer(_multisampleColor);
            }
        }
        this = default;
    }
}
