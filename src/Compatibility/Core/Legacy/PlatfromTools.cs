namespace Client.Core.Legacy;

/// <summary>The platform, as the older framework in this folder sees it: always Android, since it knows no desktops.</summary>
public static class PlatfromTools
{
    public enum EPlatfrom
    {
        Editor = 0,
        Android = 1,
        Ios = 2,
    }

    public static bool IsEditor() => GetPlatform() == EPlatfrom.Editor;

    public static bool IsAndroid() => GetPlatform() == EPlatfrom.Android;

    public static bool IsIos() => GetPlatform() == EPlatfrom.Ios;

    public static EPlatfrom GetPlatform() => EPlatfrom.Android;
}
