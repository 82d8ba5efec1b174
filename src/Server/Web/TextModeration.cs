/*
 * Checks a chat text before a client sends it. HandleRequest takes a JSON object from the form
 * field "message", runs the "message" string inside it through the text filter and reports whether
 * that changed anything. Parse, Find and Number turn malformed JSON, missing properties and wrong
 * types into null or 0, so such input still gets an answer.
 */
using System.Text.Json;
using Microsoft.AspNetCore.Http;

namespace Server;

/// <summary>Tells a client whether the text that it is about to send contains words that the text filter masks.</summary>
internal static class TextModeration
{
    public static async Task HandleRequest(RequestContext requestContext, TextFilter textFilter)
    {
        if (!requestContext.Context.Request.HasFormContentType)
        {
            throw new BadHttpRequestException("form data expected");
        }
        var form = await requestContext.Context.Request.ReadFormAsync().ConfigureAwait(false);
        using var request = Parse(form["message"].ToString());
        var text = Find(request, "message") is { ValueKind: JsonValueKind.String } message ? message.GetString()! : "";
        var masked = textFilter.MaskWords(text);
        // Any change by the filter counts as a hit, which gives Legality 0, Insult 1 and "mask".
        var isClean = masked == text;
        await requestContext.SendJson(new
        {
            ErrorCode = 0, Legality = isClean ? 1 : 0, Ad = 0, Porno = 0, Fraud = 0, Insult = isClean ? 0 : 1, Politics = 0, Terrorist = 0,
            Msgid = Number(request, "msgid"), Opid = Number(request, "opid"), MpsFilterResult = masked, MpsFilterType = isClean ? "pass" : "mask",
        }).ConfigureAwait(false);
    }

    private static JsonDocument? Parse(string text)
    {
        try
        {
            return JsonDocument.Parse(text);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>
    /// TryGetProperty throws on anything but an object, so a record like [1] has to become null
    /// first.
    /// </summary>
    private static JsonElement? Find(JsonDocument? record, string name) =>
        record is { RootElement.ValueKind: JsonValueKind.Object } && record.RootElement.TryGetProperty(name, out var value) ? value : null;

    /// <summary>
    /// Gives 0 for "5", 1.5 and 3000000000, which aren't 32-bit integers in JSON.
    /// </summary>
    private static int Number(JsonDocument? record, string name) =>
        Find(record, name) is { ValueKind: JsonValueKind.Number } value && value.TryGetInt32(out var number) ? number : 0;
}
