namespace Client.Sdk;

/// <summary>Adds saved images to the device's gallery.</summary>
public static class PhotoManager
{
    public static void SavePicToPhoto(string path) => ScanFile([path]);

    public static void ScanFile(IReadOnlyList<string> paths) => Device.TryInvoke("", "android.media.MediaScannerConnection", "scanFile", paths);
}
