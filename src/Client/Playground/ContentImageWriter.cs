namespace Client.Playground;

/// <summary>Writes images into the game's content if they look different from the existing ones.</summary>
internal static class ContentImageWriter
{
    /// <summary>In pixels. Each run renders edges a little differently, so only the average colors of squares of this size are compared.</summary>
    private const int SquareSize = 8;

    /// <summary>The largest difference that players don't notice, in the 255 steps of a color channel.</summary>
    private const float MaxUnseenDifference = 6;

    /// <param name="path">A content path; its extension decides the file format.</param>
    public static void Save(RenderTexture source, string path)
    {
        RenderTexture.active = source;
        var pixels = new Texture2D(source.width, source.height);
        pixels.ReadPixels(new Rect(0, 0, source.width, source.height), 0, 0);
        RenderTexture.active = null;
        var file = Path.Combine(ContentFiles.basePath, path);
        var before = new Texture2D(1, 1);
        if (File.Exists(file) && before.LoadImage(File.ReadAllBytes(file)) && IsSimilar(before, pixels))
        {
            return;
        }
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, path.EndsWith(".png", StringComparison.Ordinal) ? pixels.EncodeToPNG() : pixels.EncodeToJPG(88));
        Debug.Log($"Wrote changed image {path}");
    }

    private static bool IsSimilar(Texture2D before, Texture2D now)
    {
        if ((before.width, before.height) != (now.width, now.height))
        {
            return false;
        }
        var (oldPixels, newPixels) = (before.GetPixels32(), now.GetPixels32());
        var squares = new Vector4[(now.width / SquareSize + 1) * (now.height / SquareSize + 1)];
        for (var i = 0; i < newPixels.Length; i++)
        {
            var square = i / now.width / SquareSize * (now.width / SquareSize + 1) + i % now.width / SquareSize;
            squares[square] += ToVisibleColor(newPixels[i]) - ToVisibleColor(oldPixels[i]);
        }
        return squares.All(static change => change.magnitude <= MaxUnseenDifference * SquareSize * SquareSize);
    }

    /// <summary>Transparent pixels have no color.</summary>
    private static Vector4 ToVisibleColor(Color32 pixel) => new Vector4(pixel.r, pixel.g, pixel.b, 255) * (pixel.a / 255f);
}
