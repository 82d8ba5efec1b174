using System.Collections;
using Client.Net;

namespace Client.Ui;

/// <summary>Texts from the server's operator.</summary>
internal static class ServerNews
{
    private const int MaxLengthOfEmptyText = 3;
    private static readonly string[] s_htmlTags = ["<!doctype", "<html", "<body", "<div"];

    /// <summary>False for an empty text and for a web page, such as one that describes an error.</summary>
    public static bool IsNews(string text) =>
        text.Length > MaxLengthOfEmptyText && !s_htmlTags.Any(tag => text.Contains(tag, StringComparison.OrdinalIgnoreCase));

    /// <summary>A coroutine. It waits until the server's address is known.</summary>
    public static IEnumerator Fetch(string file, Action<string> onReceived)
    {
        while (ServerAddress.Web.Length == 0)
        {
            yield return null;
        }
        var request = WebRequest.Get($"{ServerAddress.Web}/{file}");
        yield return request;
        if (IsNews(request.text))
        {
            onReceived(request.text);
        }
    }
}
