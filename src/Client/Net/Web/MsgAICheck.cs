using System.Collections;
using System.Text.Encodings.Web;
using System.Text.Json;
using Client.Core;
using Client.Data;

namespace Client.Net;

/// <summary>Lets a service check a chat message before the scripts send it. Without a usable response, they send it unchanged.</summary>
public sealed class MsgAICheck : SceneSingleton<MsgAICheck>
{
    private const float RequestTimeout = 2;
    private const string AppId = "com.tumblecrown.game";

    private static readonly JsonSerializerOptions s_json = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public void ChatMsgCheck(string aiMsgUrl, string msg) => StartCoroutine(ChatMsgPost(aiMsgUrl, msg));

    private static IEnumerator ChatMsgPost(string url, string msg)
    {
        // The service expects the fields in this order.
        var content = new
        {
            opid = 10001, uid = StaticData.uuid ?? "", msgid = 100, sender_name = "", channel_id = 0, channel_type = "",
            message = msg, time = 0, appid = AppId, tag = 0,
        };
        var request = WebRequest.PostForm(url, "message", JsonSerializer.Serialize(content, s_json), RequestTimeout);
        yield return request;
        // The first number after the text tells whether the text is the service's response.
        if (request.code is >= 200 and < 400 && request.text is { Length: > 0 } response)
        {
            Base.Events.ins.FireLua("chat", "_CommonSendFunc", response, 1, 1, 1);
            yield break;
        }
        Base.Events.ins.FireLua("chat", "_CommonSendFunc", msg, 0, 1, 0);
        if (request.code is < 200 or >= 400)
        {
            Base.Events.ins.FireLua("chat", "_CloseAiMsgCheck");
        }
    }
}
