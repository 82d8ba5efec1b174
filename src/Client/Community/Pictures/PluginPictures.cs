namespace Client.Community;

/// <summary>Pictures of plug-ins. A small file can hold a picture that takes hundreds of megabytes.</summary>
internal static class PluginPictures
{
    private const int LargestSide = 2048;
    private const long LargestPicture = 4L * LargestSide * LargestSide;

    /// <summary>Null for what is no picture, or too large a one for the room that is left.</summary>
    public static Texture2D? Read(byte[] file)
    {
        var room = Math.Max(0, LuaManager.scriptHost?.RoomFor(LargestPicture) ?? LargestPicture);
        var picture = new Texture2D(1, 1);
        if (!picture.LoadImage(file, (int)Math.Sqrt(Math.Min(room, LargestPicture) / 4)))
        {
            return null;
        }
        LuaManager.scriptHost?.Note(picture);
        return picture;
    }
}
