using Client.App;
using Client.Match;
using Client.Multiplayer;
using Client.Net;
using Microsoft.Extensions.Time.Testing;
using Wire.Battle;

namespace Client.Tests;

/// <summary>The game without a window, and with an empty scene until the test loads another.</summary>
public abstract class GameTest : IDisposable
{
    /// <summary>A clock that stands still, so that requests don't time out on a busy computer.</summary>
    private static readonly FakeTimeProvider s_frozenClock = new();

    protected GameTest()
    {
        Application.systemLanguage = "English";
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
        Startup.ConnectParts();
        WebRequest.Clock = s_frozenClock;
        // No account is logged in.
        (Client.Data.StaticData.luuid, Client.Data.StaticData.uuid) = (0, null);
        Client.Data.MatchSetup.Next = new();
        Client.Data.MatchSetup.ForScenesWithoutRoom = Client.Data.MatchSetup.None;
        // Discards what an earlier test has measured about this computer.
        (Client.Data.DevConfig.MemoryUseageType, Client.Data.DevConfig.CpuUseageType) = (Client.Data.MemoryUseageType.Normal, Client.Data.CpuUseageType.Normal);
        Debug.logMessageReceived += RecordError;
    }

    protected HeadlessHost Game { get; private set; } = new();

    /// <summary>All errors logged so far.</summary>
    protected List<string> Errors { get; } = [];

    public virtual void Dispose()
    {
        IBattleConnection.Live = new OfflineConnection();
        Debug.logMessageReceived -= RecordError;
        Game.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Simulates a match with other clients, and records the messages to them.</summary>
    protected static FakeConnection Connect(bool isHost)
    {
        var connection = new FakeConnection { IsHost = isHost };
        IBattleConnection.Live = connection;
        return connection;
    }

    /// <summary>Simulates that this host was disconnected for a while: another client is the host now, and sends back the first snapshot of this one.</summary>
    protected static void ReconnectAsFormerHost(FakeConnection connection)
    {
        var message = BattleMessage.Pack(new HostRevoked()).Bytes.ToArray();
        MultiPlayerMgr.ins!.Handle(MsgStream.Create(message, message.Length));
        connection.IsHost = false;
        MatchSnapshot.Apply(GameMgr.ins!, connection.Sent.OfType<HostSnapshot>().First());
    }

    /// <summary>Adds a file like an update: it takes precedence over the game's own files.</summary>
    protected static void AddUpdatedFile(string path, ReadOnlySpan<byte> file)
    {
        var root = Path.Combine(Application.persistentDataPath, "content");
        var full = Path.Combine(root, path);
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        File.WriteAllBytes(full, file);
        ContentFiles.SetRoots(root, ContentFiles.basePath);
    }

    /// <summary>Starts again with an empty engine. Errors from then on aren't added to <see cref="Errors"/>.</summary>
    protected void RestartEngine()
    {
        Game.Dispose();
        Game = new HeadlessHost();
    }

    /// <summary>Runs until a condition is true. The test fails if that takes longer than the given seconds.</summary>
    protected void RunUntil(Func<bool> isTrue, float seconds = 10, float frame = HeadlessHost.FrameLength)
    {
        for (var time = 0f; time < seconds && !isTrue(); time += frame)
        {
            Game.RunFrames(1, frame);
        }
        Assert.True(isTrue());
    }

    private void RecordError(string message, string trace, LogType type)
    {
        if (type is not (LogType.Log or LogType.Warning))
        {
            Errors.Add(message);
        }
    }
}
