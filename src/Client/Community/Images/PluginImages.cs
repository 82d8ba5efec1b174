namespace Client.Community;

/// <summary>Reads images of plug-ins. Their size is limited, since a small file can contain an image that takes hundreds of megabytes.</summary>
internal static class PluginImages
{
    private const int LargestSide = 2048;
    private const long LargestPicture = 4L * LargestSide * LargestSide;

    /// <summary>Null if the file is no image, or one that is too large for the memory that is left.</summary>
    public static Texture2D? Read(byte[] file)
    {
        var room = Math.Max(0, LuaManager.scriptHost?.GetFreeHostBytes(LargestPicture) ?? LargestPicture);
        var picture = new Texture2D(1, 1);
        if (!picture.LoadImage(file, (int)Math.Sqrt(Math.Min(room, LargestPicture) / 4)))
        {
            return null;
        }
        LuaManager.scriptHost?.TrackMemory(picture);
        return picture;
    }
}
