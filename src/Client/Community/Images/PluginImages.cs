namespace Client.Community;

/// <summary>Reads images of plug-ins. Their size is limited, since a small file can contain an image that takes hundreds of megabytes.</summary>
internal static class PluginImages
{
    private const int MaxSide = 2048;
    private const long MaxBytes = 4L * MaxSide * MaxSide;

    /// <summary>Null if the file isn't an image, or if the image exceeds the maximum size or the plug-in's remaining memory.</summary>
    public static Texture2D? Read(byte[] file)
    {
        var bytesLeft = Math.Max(0, LuaManager.scriptHost?.GetFreeMemoryBudget(MaxBytes) ?? MaxBytes);
        var image = new Texture2D(1, 1);
        if (!image.LoadImage(file, (int)Math.Sqrt(Math.Min(bytesLeft, MaxBytes) / 4)))
        {
            return null;
        }
        LuaManager.scriptHost?.TrackMemory(image);
        return image;
    }
}
