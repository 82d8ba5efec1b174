namespace Client.Sdk;

/// <summary>Small services of the device.</summary>
public static class NativeApi
{
    public static bool InstallApk(string path) =>
        DeviceCalls.TryCall("InstallApk error: ", false, "com.tarsk.wugsdk.common.InstallApk", "install", path);

    public static string getIMEI() => DeviceCalls.TryCall("getIMEI error: ", "", "com.tarsk.wugsdk.common.MobileInfoUtil", "getIMEI");
}

/// <summary>Adds saved images to the device's gallery.</summary>
public static class PhotoManager
{
    public static void SavePicToPhoto(string path) => ScanFile([path]);

    public static void ScanFile(IReadOnlyList<string> paths) => DeviceCalls.TryInvoke("", "android.media.MediaScannerConnection", "scanFile", paths);
}
