using System.Diagnostics;
using Client.App;
using Client.Core;
using Client.Data;
using Client.Net;
using Client.Script;
using Client.Sdk;
using Microsoft.Extensions.Time.Testing;
using Server;

namespace Client.Tests.Net;

/// <summary>The game and its own server, both in this process.</summary>
public abstract class OnlineTest : GameTest
{
    private const float ShortFrame = 0.0005f;

    private static readonly Lazy<IReadOnlyList<ServerLevel>> s_levels = new(static () =>
    {
        var table = new ConfigScene();
        TextRecord.Read("Config/ConfigScene.asset", table);
        return GameLevels.GetServerLevels(table);
    });

    protected OnlineTest()
    {
        Server = StartServer();
        NetConfig.GateWayWWW_IP = Address;
        // Creates only the objects that outlive scenes: these tests don't need the start screen.
        RestartHandler.EnsurePersistentObjects();
        Game.RunFrames(2);
    }

    /// <summary>The server's clock. <see cref="Wait"/> advances it with the game's.</summary>
    protected FakeTimeProvider Clock { get; } = new(DateTimeOffset.UtcNow);

    protected GameServer Server { get; set; }

    protected string Address => $"http://127.0.0.1:{Server.Options.WebPort}";

    protected string ServerFolder { get; } = Directory.CreateTempSubdirectory("server-").FullName;

    public override void Dispose()
    {
        RpcClient.ins.Disconnect(true);
        Singleton<RpcClient>.DestroyInstance();
        GuestKeys.Close();
        ServerAddress.Reset();
        Server.Dispose();
        Directory.Delete(ServerFolder, true);
        base.Dispose();
    }

    protected GameServer StartServer() => GameServer.Start(new ServerOptions
    {
        WebPort = 0, GatewayPort = 0, BattlePort = 0, ChatPort = 0, PluginPort = 0, PluginLogPort = 0,
        DataFolder = ServerFolder, Clock = Clock, Levels = s_levels.Value,
    });

    /// <summary>
    /// Runs the game until a condition is true. While the game waits for a reply, its time doesn't pass faster than real time, so that none of its timeouts
    /// ends too early.
    /// </summary>
    protected void Wait(Func<bool> isTrue, float frame = ShortFrame)
    {
        var elapsed = Stopwatch.StartNew();
        for (TimeSpan last = default; !isTrue() && elapsed.Elapsed.TotalSeconds < 60;)
        {
            var now = elapsed.Elapsed;
            var isFast = frame > ShortFrame && !RpcClient.ins.IsAwaitingResponse;
            var time = isFast ? frame : Math.Min(ShortFrame, (float)(now - last).TotalSeconds);
            last = now;
            Game.RunFrames(1, time);
            Clock.Advance(TimeSpan.FromSeconds(time));
            Thread.Sleep(isFast ? 1 : 0);
            if (isFast)
            {
                BattleServerSync.WaitForServer();
            }
        }
        Assert.True(isTrue());
    }

    /// <summary>Runs the game for some seconds after all messages from the server have arrived: the reply to a request comes after them.</summary>
    protected void RunFor(float seconds)
    {
        SendRequest("player", "ping", "{}");
        var end = Time.time + seconds;
        Wait(() => Time.time >= end, 1 / 60f);
    }

    /// <summary>Connects, and waits for the login.</summary>
    protected void GoOnline()
    {
        GatewayServer.ins!.CheckStatus();
        Wait(IsLoggedIn);
    }

    protected static bool IsLoggedIn() => LuaMgr.ins?.luaState?.Get<double?>("Online.me.uuid") > 0;

    /// <summary>Sends a request from the game's own code, and returns the gateway's reply.</summary>
    protected string SendRequest(string service, string method, string? body) => SendRequest(done => RpcClient.ins.SendRequest(service, method, body, done));

    protected string SendRequest(string service, string method, MapUpload map) => SendRequest(done => RpcClient.ins.SendRequest(service, method, map, done));

    private string SendRequest(Action<Action<RpcRespone>> send)
    {
        RpcRespone? answer = null;
        send(got => answer = got);
        Wait(() => answer is not null);
        return answer!.protocol?.Json ?? "nothing";
    }
}
