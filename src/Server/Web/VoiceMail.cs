using System.Security.Cryptography;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Server;

/// <summary>The players' voice messages in matches. They are kept in memory, and not for long.</summary>
internal sealed class VoiceMail(ServerQuotas quotas, TimeProvider clock)
{
    private const int MaxMessageBytes = 200 * 1024;
    private const int MaxMessages = 200;
    private static readonly TimeSpan s_lifetime = TimeSpan.FromHours(1);

    private readonly LinkedList<(string Id, DateTimeOffset Time, byte[] Sound)> _messages = [];

    /// <summary>The tokens with which accounts send messages.</summary>
    public SessionTokens Tokens { get; } = new();

    /// <summary>Responds with the message's id, by which everybody can download it.</summary>
    public async Task HandleUpload(RequestContext requestContext)
    {
        var request = requestContext.Context.Request;
        var address = requestContext.Context.Connection.RemoteIpAddress!;
        if (Tokens.FindAccount(request.Headers.Authorization.ToString(), address) is not (> 0 and var sender)
            || request.ContentLength is not (> 0 and <= MaxMessageBytes)
            || !quotas.VoiceMessages.TryTake(new(address, sender)))
        {
            // The rest of the request isn't read, so the connection can't be used for another.
            requestContext.Context.Response.Headers.Connection = "close";
            await requestContext.SendText("", status: StatusCodes.Status403Forbidden).ConfigureAwait(false);
            return;
        }
        requestContext.Context.Features.Get<IHttpMaxRequestBodySizeFeature>()!.MaxRequestBodySize = MaxMessageBytes;
        var sound = new byte[(int)request.ContentLength];
        await request.Body.ReadExactlyAsync(sound, requestContext.Context.RequestAborted).ConfigureAwait(false);
        var id = RandomNumberGenerator.GetHexString(32, lowercase: true);
        lock (_messages)
        {
            RemoveOldMessages();
            _messages.AddLast((id, clock.GetUtcNow(), sound));
        }
        await requestContext.SendText(id).ConfigureAwait(false);
    }

    /// <summary>Null if it doesn't exist, or not any more.</summary>
    public byte[]? Find(string id)
    {
        lock (_messages)
        {
            RemoveOldMessages();
            return _messages.FirstOrDefault(message => message.Id == id).Sound;
        }
    }

    private void RemoveOldMessages()
    {
        while (_messages.First is { } oldest && (_messages.Count >= MaxMessages || clock.GetUtcNow() - oldest.Value.Time > s_lifetime))
        {
            _messages.RemoveFirst();
        }
    }
}
