using System.Diagnostics;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using Client.Data;
using Client.Maps;
using Client.Net;
using EngineApi;
using Server;
using Wire;

/// <summary>Runs a server: inside the game, unless another running instance of the game already has one, or for friends (<see cref="Serve"/>).</summary>
internal sealed class EmbeddedServer : IDisposable
{
    private static readonly TimeSpan s_replyTimeout = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan s_startTimeout = TimeSpan.FromSeconds(2);
    private static readonly TimeSpan s_replaceTimeout = TimeSpan.FromSeconds(8);

    /// <summary>For so long after a warning that a match is running, Ctrl+C stops the server.</summary>
    private static readonly TimeSpan s_stopWarningTime = TimeSpan.FromSeconds(10);

    /// <summary>
    /// The minimum number of threads in the pool. Requests are handled one at a time, and those that wait occupy a thread each. On a slow disk that may take
    /// seconds, and on a computer with few processor cores no threads would be left for the matches.
    /// </summary>
    private const int MinWorkerThreads = 64;

    private readonly Lock _gate = new();
    private GameServer? _server;

    /// <summary>The folder of the content whose levels the server knows.</summary>
    private string _contentFolder = "";

    /// <summary>The game has used another process's server, or is about to. When that server stops, a third process may start one within a moment.</summary>
    private bool _hasUsedOtherServer;

    /// <summary>The server's settings, including the data that it needs from the game.</summary>
    public static ServerOptions CreateOptions(IPAddress address) => new()
    {
        Address = address,
        DataFolder = ServerAddress.LocalServerFolder,
        PluginFolder = Path.Combine(ContentFiles.basePath, "plugin"),
        Levels = GameLevels.GetServerLevels(ReadConfig<ConfigScene>()),
        OfficialMaps = [.. ContentFiles.List("gallery", ".json").Select(static file => ContentFiles.ReadText(file)).OfType<string>()],
        IsValidMap = MapValidator.IsShareable,
        BotNames = ReadConfig<ConfigBotNames>().names,
        BotKindCount = ContentFiles.List("Config", ".asset").Count(static file => Path.GetFileName(file).StartsWith("ConfigAI_", StringComparison.Ordinal)),
        MaskedWords = ContentFiles.ReadText("Config/words.txt") ?? "",
    };

    /// <summary>Returns the web address of a server on this computer, and starts one if there is none. Called on a thread of the pool.</summary>
    public Task<string> FindOrStart()
    {
        lock (_gate)
        {
            var options = CreateOptions(IPAddress.Loopback) with { IsReplaceable = true };
            if (_server is { Rooms.All.Count: 0 } && _contentFolder != Patcher.PatchRootDir)
            {
                // An update may have other levels.
                _server.Dispose();
                _server = null;
            }
            if (_server is null && (IsResponding(options.WebPort) || _hasUsedOtherServer && WaitForServer(options.WebPort, s_replaceTimeout)))
            {
                _hasUsedOtherServer = true;
                return Task.FromResult(GetUrl(options.WebPort));
            }
            if (_server is null)
            {
                _server = GameServer.Start(options);
                _contentFolder = Patcher.PatchRootDir;
                _server.ReplacementRequested += OnReplacementRequested;
                if (_server.Options.WebPort != options.WebPort && WaitForServer(options.WebPort, s_startTimeout))
                {
                    // Another instance of the game was faster, and all players on one computer should use the same server.
                    _server.Dispose();
                    (_server, _hasUsedOtherServer) = (null, true);
                    return Task.FromResult(GetUrl(options.WebPort));
                }
            }
            return Task.FromResult(GetUrl(_server.Options.WebPort));
        }
    }

    /// <summary>Runs a server for friends until it is stopped. Returns the exit code.</summary>
    public static int Serve(Options commandLine)
    {
        var options = CreateOptions(IPAddress.Any) with
        {
            AllowsJoiningWithoutReservation = commandLine.AllowsJoiningWithoutReservation,
            SimulatedConditions = commandLine.SimulatedConditions,
        };
        if (commandLine.Port is { } port)
        {
            options = options.WithPortsFrom(port);
        }
        using var log = new ServerLog(options.DataFolder!);
        options = options with { Log = log.Write };
        (WireLog.Info, WireLog.Error) = (log.Write, log.Write);
        if (options.WebPort != 0 && IsResponding(options.WebPort))
        {
            GameServer.RequestExit(GetUrl(options.WebPort));
        }
        ThreadPool.GetMinThreads(out _, out var minIoThreads);
        ThreadPool.SetMinThreads(MinWorkerThreads, minIoThreads);
        GameServer server;
        try
        {
            server = GameServer.Start(options);
        }
        catch (Exception e) when (e is ServerDataException or PortException)
        {
            Console.Error.WriteLine(e is PortException ? $"{e.Message} Try another number with --port." : e.Message);
            return 1;
        }
        using var ownedServer = server;
        using var stopRequested = new ManualResetEventSlim();
        Stopwatch? sinceWarning = null;
        Console.CancelKeyPress += (_, key) =>
        {
            key.Cancel = true;
            // Elsewhere this key copies text, and here is the address for one more friend. Scripts and services that send its signal can't confirm it.
            if (!Console.IsInputRedirected && !(sinceWarning?.Elapsed < s_stopWarningTime) && server.Rooms.All.Any(static room => room.IsPlaying))
            {
                sinceWarning = Stopwatch.StartNew();
                Console.WriteLine(
                    $"A match is running, and would end for everybody. To stop the server, press Ctrl+C again within {s_stopWarningTime.Seconds} seconds.");
                return;
            }
            stopRequested.Set();
        };
        using var term = System.Runtime.InteropServices.PosixSignalRegistration.Create(System.Runtime.InteropServices.PosixSignal.SIGTERM, context =>
        {
            context.Cancel = true;
            stopRequested.Set();
        });
        if (options.WebPort != 0 && options.WebPort != server.Options.WebPort && IsResponding(options.WebPort))
        {
            Console.WriteLine("Another server is already running on this computer. Its players don't meet those of this one.");
        }
        var suffix = server.Options.WebPort == new ServerOptions().WebPort ? "" : $":{server.Options.WebPort}";
        var addresses = GetLocalAddresses();
        // By itself, the game on this computer only finds a server at the usual port.
        var players = suffix == "" ? "Your friends" : "You and your friends";
        Console.WriteLine(addresses.Count > 0 ? $"{players} enter this in the settings, under \"Server\":"
            : "There is no address for friends: this machine has no IPv4 network. Once it has one, they can connect to its address there"
                + (suffix == "" ? "." : $", followed by {suffix}."));
        addresses.ForEach(address => Console.WriteLine($"    {address}{suffix}"));
        if (server.MovedPorts is { Count: > 0 } moved)
        {
            Console.WriteLine($"Some of its usual ports are taken. Your firewall has to allow {string.Join(", ", moved)}.");
        }
        Console.WriteLine($"Its data is in {options.DataFolder}. Press Ctrl+C to stop it.");
        log.Write($"server {Application.version} started");
        stopRequested.Wait();
        log.Write("server stopping");
        return 0;
    }

    public void Dispose() => _server?.Dispose();

    /// <summary>Waits until a server responds at this port. False if none does in time.</summary>
    private static bool WaitForServer(int port, TimeSpan timeout)
    {
        for (var wait = Stopwatch.StartNew(); wait.Elapsed < timeout; Thread.Sleep(100))
        {
            if (IsResponding(port))
            {
                return true;
            }
        }
        return false;
    }

    private void OnReplacementRequested()
    {
        lock (_gate)
        {
            _server?.Dispose();
            (_server, _hasUsedOtherServer) = (null, true);
        }
    }

    private static string GetUrl(int port) => $"http://{IPAddress.Loopback}:{port}";

    private static bool IsResponding(int port)
    {
        using var client = new HttpClient { Timeout = s_replyTimeout };
        try
        {
            return client.GetStringAsync($"{GetUrl(port)}/hello").GetAwaiter().GetResult() == GameServer.Greeting;
        }
        catch (Exception e) when (NetworkErrors.IsNetworkError(e))
        {
            return false;
        }
    }

    /// <summary>This computer's IPv4 addresses, first those in networks with a gateway.</summary>
    private static List<string> GetLocalAddresses() =>
        [.. NetworkInterface.GetAllNetworkInterfaces()
            .Where(static networkInterface =>
                networkInterface is { OperationalStatus: OperationalStatus.Up, NetworkInterfaceType: not NetworkInterfaceType.Loopback })
            .OrderByDescending(static networkInterface => networkInterface.GetIPProperties().GatewayAddresses.Count)
            .SelectMany(static networkInterface => networkInterface.GetIPProperties().UnicastAddresses)
            .Select(static entry => entry.Address)
            .Where(static address => address.AddressFamily == AddressFamily.InterNetwork)
            .Select(static address => address.ToString())];

    private static T ReadConfig<T>() where T : ConfigBase, new()
    {
        var record = new T();
        TextRecord.Read($"Config/{typeof(T).Name}.asset", record);
        return record;
    }
}
