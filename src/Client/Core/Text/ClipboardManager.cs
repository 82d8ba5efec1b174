namespace Client.Core;

/// <summary>What the player has copied elsewhere, for places that want ids and codes.</summary>
public static class ClipboardManager
{
    /// <summary>Its letters and digits.</summary>
    public static string GetSystemCopyBuffer() => CheckClipBoardBuffer(Clipboard.text);

    public static string CheckClipBoardBuffer(string? text) => string.Concat((text ?? "").Where(char.IsAsciiLetterOrDigit));
}
