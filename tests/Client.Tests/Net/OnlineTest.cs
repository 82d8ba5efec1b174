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

/// <summary>The game with a server of its own, both in this process.</summary>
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
        // The titles' island and so on have nothing to do with it.
        Server = StartServer();
        NetConfig.GateWayWWW_IP = Address;
        RestartHandler.EnsurePersistentObjects();
        Host.Step(2);
    }

    /// <summary>The server's, which goes with the game's.</summary>
    protected FakeTimeProvider Clock { get; } = new(DateTimeOffset.UtcNow);

    protected GameServer Server { get; set; }

    protected string Address => $"http://127.0.0.1:{Server.Options.WebPort}";

    protected string ServerFolder { get; } = Directory.CreateTempSubdirectory("server-").FullName;

    public override void Dispose()
    {
        RpcClient.ins.Disconnect(true);
        Singleton<RpcClient>.DestroyInstance();
        GuestKeys.Release();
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
    /// Runs the game until something on the network has happened. While the game waits for an answer, its time doesn't pass faster than real time, so that none
    /// of its timeouts ends too early.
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
            Host.Step(1, time);
            Clock.Advance(TimeSpan.FromSeconds(time));
            Thread.Sleep(isFast ? 1 : 0);
            if (isFast)
            {
                BattleServerSync.WaitForServer();
            }
        }
        Assert.True(isTrue());
    }

    /// <summary>Runs the game for some seconds, after it has received all that the server has sent so far: answers don't overtake earlier messages.</summary>
    protected void RunFor(float seconds)
    {
        SendRequest("player", "ping", "{}");
        var end = Time.time + seconds;
        Wait(() => Time.time >= end, 1 / 60f);
    }

    /// <summary>Connects, and lets the scripts log in.</summary>
    protected void GoOnline()
    {
        GatewayServer.ins!.CheckStatus();
        Wait(IsLoggedIn);
    }

    protected static bool IsLoggedIn() => LuaMgr.ins?.luaState?.Get<double?>("Online.me.uuid") > 0;

    /// <summary>Returns the gateway's answer to a request of the game's own code.</summary>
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
