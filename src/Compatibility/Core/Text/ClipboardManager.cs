namespace Client.Core;

/// <summary>The clipboard, for fields that take ids and codes.</summary>
public static class ClipboardManager
{
    /// <summary>The ASCII letters and digits of the clipboard's text.</summary>
    public static string GetSystemCopyBuffer() => CheckClipBoardBuffer(Clipboard.text);

    /// <summary>The ASCII letters and digits of a text.</summary>
    public static string CheckClipBoardBuffer(string? text) => string.Concat((text ?? "").Where(char.IsAsciiLetterOrDigit));
}
