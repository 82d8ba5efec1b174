namespace Client.Playground;

/// <summary>Writes pictures into the game's content.</summary>
internal static class PictureFile
{
    /// <param name="path">A content path; its ending says the kind of file.</param>
    public static void Save(RenderTexture picture, string path)
    {
        RenderTexture.active = picture;
        var pixels = new Texture2D(picture.width, picture.height);
        pixels.ReadPixels(new Rect(0, 0, picture.width, picture.height), 0, 0);
        RenderTexture.active = null;
        var file = Path.Combine(ContentFiles.basePath, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, path.EndsWith(".png", StringComparison.Ordinal) ? pixels.EncodeToPNG() : pixels.EncodeToJPG(88));
    }
}
