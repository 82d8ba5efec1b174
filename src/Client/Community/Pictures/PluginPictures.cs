namespace Client.Community;

/// <summary>Pictures of plug-ins. A small file can hold a picture that takes hundreds of megabytes.</summary>
internal static class PluginPictures
{
    private const int LargestSide = 2048;

    /// <summary>Null for what is no picture, or too large a one.</summary>
    public static Texture2D? Read(byte[] file)
    {
        var picture = new Texture2D(1, 1);
        if (!picture.LoadImage(file, LargestSide))
        {
            return null;
        }
        LuaManager.scriptHost?.Note(picture);
        return picture;
    }
}
