/*
 * Checks how maps are published and exported, with a scripted server in place of the real one. A
 * test puts its Server into the static IMapServer.Live, calls Publishing.Publish and compares what
 * the callback receives with the replies it scripted. Server answers before its method returns, so
 * a publish without lost replies is over when Publish returns, while a retry needs Timers to be
 * updated. Dispose takes the scripted server out again, because Live outlasts the test.
 */
using Client.Bridge;
using Client.Core;
using Client.Maps;

namespace Client.Tests.Maps;

public sealed class PublishingTests : GameTest
{
    /// <summary>
    /// No objects but one terrain entry: that is enough for a map not to count as empty. The row
    /// expecting PublishResult.Empty has neither.
    /// </summary>
    private const string MapJson = """{"TAG_FOR_MAP_JSON":true,"name":"Hill","objects":[],"terrain":[{}]}""";

    private const string Refusal = "ret:no,why:full,";

    /// <param name="answers">Returned one after the other; the last one repeatedly.</param>
    private sealed class Server(params string?[] answers) : IMapServer
    {
        private int _requestCount;

        public List<string> Sent { get; } = [];

        public void RequestMapId(string player, string key, Action<string?> reply) => Answer(reply);

        public void Send(string method, MapUpload map, Action<string?> reply)
        {
            Sent.Add($"{method} {map.Uuid} {map.Name} {map.Ugc}");
            Answer(reply);
        }

        /// <summary>
        /// Map id requests and uploads share one counter. With two answers, calls 0, 1 and 2 get
        /// answers 0, 1 and 1. At least one answer is needed, or the index would be -1.
        /// </summary>
        private void Answer(Action<string?> reply) => reply(answers[Math.Min(_requestCount++, answers.Length - 1)]);

        public void Download(string url, Action<string?, int> reply) => reply(MapJson, 200);
    }

    public override void Dispose()
    {
        IMapServer.Live = new NoMapServer();
        base.Dispose();
    }

    [Theory]
    [InlineData(MapJson, "id:7,", "ret:ok,", PublishResult.Done, "upload_map_info 7 Hill 1")]
    [InlineData(MapJson, "id:7,", "ret:no,", PublishResult.Failed, "upload_map_info 7 Hill 1")]
    [InlineData(MapJson, "id:7,", "ret:busy,", PublishResult.Failed, "upload_map_info 7 Hill 1")]
    [InlineData(MapJson, "what:7,", "ret:ok,", PublishResult.Failed, null)]
    [InlineData(MapJson, Refusal, null, PublishResult.Failed, null)]
    [InlineData("""{"TAG_FOR_MAP_JSON":true}""", "id:7,", "ret:ok,", PublishResult.Empty, null)]
    [InlineData(null, "id:7,", "ret:ok,", PublishResult.Failed, null)]
    public void PublishReportsServerResult(string? json, string? idReply, string? uploadReply, PublishResult expected, string? sent)
    {
        var server = new Server(idReply, uploadReply);
        IMapServer.Live = server;
        var answers = new List<(PublishResult, string?)>();
        Publishing.Publish(json, "5", isForGallery: true, isOfficial: false, (answer, idOrReason) => answers.Add((answer, idOrReason)));
        // The second callback value depends on the outcome: the new id on success, the text after
        // "why:" if the server gave one, otherwise null.
        var idOrRefusal = expected == PublishResult.Done ? "7" : idReply == Refusal ? "full" : null;
        Assert.Equal([(expected, idOrRefusal)], answers);
        Assert.Equal(sent is null ? [] : [sent], server.Sent);
    }

    /// <summary>
    /// A null stands for a lost reply. The first row reaches "ret:ok," only with its seventh
    /// request, so a plain "ret:no," after a lost reply must not end the attempt there, although it
    /// does in PublishReportsServerResult. A refusal with a reason ends it at once. In the last row
    /// the server repeats null, which gives "silence".
    /// </summary>
    [Theory]
    [InlineData(PublishResult.Done, "7", null, "ret:no,", "id:7,", null, null, "ret:no,", "ret:ok,")]
    [InlineData(PublishResult.Failed, "full", null, Refusal)]
    [InlineData(PublishResult.Failed, null, null, "id:7,", null, "ret:no,")]
    [InlineData(PublishResult.Failed, "silence", null, null)]
    public void PublishRetriesAfterLostReply(PublishResult expected, string? reason, params string?[] answers)
    {
        IMapServer.Live = new Server(answers);
        (PublishResult, string?)? answer = null;
        Publishing.Publish(MapJson, "5", isForGallery: false, isOfficial: false, (result, idOrReason) => answer = (result, idOrReason));
        // The first reply is lost in each row, so nothing may be reported before the timers have
        // run.
        Assert.Null(answer);
        RunUntil(() =>
        {
            Timers.ins.Update();
            return answer is not null;
        }, 60);
        Assert.Equal((expected, reason), answer);
    }

    [Fact]
    public void AllProcessesShareMapSecret()
    {
        Preferences.Save();
        File.WriteAllText(Path.Combine(Application.persistentDataPath, "preferences.json"), """{"map_secret":"made by another process"}""");
        // Called for its side effect only: it has to take up the secret which is in the file by
        // now, instead of keeping or writing one of its own.
        Publishing.GetKey("5");
        Assert.Equal("made by another process", Preferences.GetString("map_secret"));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("../7")]
    public void PublishFailsForInvalidMapId(string? id)
    {
        List<int> answers = [];
        LuaCodeBridge.MapEditorGeneralPublishLocal(id, (result, _) => answers.Add(result));
        Assert.Equal([(int)PublishResult.Failed], answers);
    }

    [Fact]
    public void ExportWithoutPreviewLeavesEmptyFolder()
    {
        // The tuple is evaluated from left to right, so the export runs before the read. Listing
        // the folder afterwards also proves that it exists, since a missing one would throw.
        Assert.Equal(("", ""), (MapExports.SaveMapToDir("7", "out", showWeapon: false), MapExports.ReadStringFromFile("out/7.jpg")));
        Assert.Empty(Directory.GetFileSystemEntries(Path.Combine(Application.persistentDataPath, "out")));
    }
}
