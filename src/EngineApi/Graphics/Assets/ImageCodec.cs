using SkiaSharp;

namespace EngineApi;

/// <summary>Decodes image files to pixels, and encodes them. Pixels are RGBA, the lowest row first.</summary>
internal static class ImageCodec
{
    /// <summary>More than any screen needs; a crafted file must not exhaust the memory.</summary>
    private const int MaxSideLength = 8192;

    /// <summary>The minimum memory counted for each frame, however small it is: the decoder keeps a record of each.</summary>
    private const int MinFrameBytes = 4096;

    private const float MinFrameSeconds = 0.02f;

    /// <summary>Only reads the header; null if the file is no image or too large.</summary>
    public static (int Width, int Height)? ReadSize(ReadOnlySpan<byte> file)
    {
        using var codec = Open(file);
        return codec is null ? null : (codec.Info.Width, codec.Info.Height);
    }

    /// <param name="premultiply">Whether the colors are premultiplied by their opacity, as the graphics card needs them.</param>
    public static (byte[] Pixels, int Width, int Height)? Decode(ReadOnlySpan<byte> file, bool premultiply = false)
    {
        using var codec = Open(file);
        if (codec is null)
        {
            return null;
        }
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, premultiply ? SKAlphaType.Premul : SKAlphaType.Unpremul);
        var pixels = new byte[info.BytesSize];
        unsafe
        {
            fixed (byte* target = pixels)
            {
                // Truncated files are rejected as well: half an image would look like a bug.
                if (codec.GetPixels(info, (nint)target) != SKCodecResult.Success)
                {
                    return null;
                }
            }
        }
        FlipVertically(pixels, info.Width, info.Height);
        return (pixels, info.Width, info.Height);
    }

    /// <summary>All frames of an animated image, with the seconds that each is shown; null if the file is no image, damaged or too large.</summary>
    public static (byte[] Pixels, float Seconds)[]? DecodeAnimation(ReadOnlySpan<byte> file, long maxBytes, out int width, out int height)
    {
        (width, height) = (0, 0);
        // Counts the headers of GIF or WebP frames, since the decoder only reports their number after it has allocated memory for all of them.
        var frameHeaders = Math.Max(file.Count("\0,"u8), file.Count("ANMF"u8));
        using var codec = (long)frameHeaders * MinFrameBytes > maxBytes ? null : Open(file);
        if (codec is null)
        {
            return null;
        }
        (width, height) = (codec.Info.Width, codec.Info.Height);
        var frames = codec.FrameInfo;
        if (Math.Max(MinFrameBytes, 4L * width * height) * Math.Max(1, frames.Length) > maxBytes)
        {
            return null;
        }
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var decoded = new (byte[], float)[Math.Max(1, frames.Length)];
        for (var i = 0; i < decoded.Length; i++)
        {
            var pixels = new byte[info.BytesSize];
            unsafe
            {
                fixed (byte* target = pixels)
                {
                    if (codec.GetPixels(info, (nint)target, new SKCodecOptions(i)) != SKCodecResult.Success)
                    {
                        return null;
                    }
                }
            }
            FlipVertically(pixels, width, height);
            decoded[i] = (pixels, frames.Length > 0 ? Math.Max(MinFrameSeconds, frames[i].Duration / 1000f) : 1);
        }
        return decoded;
    }

    public static byte[] Encode(ReadOnlySpan<byte> pixels, int width, int height, SKEncodedImageFormat format, int quality)
    {
        var rows = pixels.ToArray();
        FlipVertically(rows, width, height);
        unsafe
        {
            fixed (byte* source = rows)
            {
                using var image = SKImage.FromPixels(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)source);
                using var file = image.Encode(format, quality);
                return file.ToArray();
            }
        }
    }

    private static SKCodec? Open(ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(file);
        var codec = SKCodec.Create(data);
        if (codec is null || codec.Info.Width <= MaxSideLength && codec.Info.Height <= MaxSideLength)
        {
            return codec;
        }
        codec.Dispose();
        return null;
    }

    private static void FlipVertically(Span<byte> pixels, int width, int height)
    {
        var row = new byte[width * 4];
        for (var y = 0; y < height / 2; y++)
        {
            var lower = pixels.Slice(y * row.Length, row.Length);
            var upper = pixels.Slice((height - 1 - y) * row.Length, row.Length);
            lower.CopyTo(row);
            upper.CopyTo(lower);
            row.CopyTo(upper);
        }
    }
}
