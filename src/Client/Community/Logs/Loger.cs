using System.Buffers.Binary;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Client.Community;

/// <summary>
/// Logs messages of plug-ins and the plug-in service: on the console, in a file, and to the log server whose address the plug-ins' server has sent. What
/// can't be sent is kept, and sent again when other messages get through.
/// </summary>
public sealed class Loger
{
    /// <summary>What fits into a datagram.</summary>
    private const int MaxTextBytes = 60_000;

    /// <summary>A file larger than this is deleted before the next message is written.</summary>
    private const int MaxFileBytes = 1 << 20;

    /// <summary>Limits the fields of <see cref="s_record"/>: they stay for all later messages, even for those of the next plug-in.</summary>
    private const int MaxFields = 50;
    private const int MaxFieldLength = 1000;

    private const string Separator = "##############";

    /// <summary>The bytes of the header that follow its length field.</summary>
    private const int HeaderSize = 16;

    private static readonly Lock s_gate = new();

    /// <summary>The fields of the record that is sent for each message. Protected by the lock, like all fields below.</summary>
    private static readonly Dictionary<string, object?> s_record = [];
    private static UdpClient? s_client;
    private static string[]? s_unsent;
    private static bool s_lastSendSucceeded = true;
    private static bool s_isResending;

    private static string LocalLog => Config.DataPath + "localLog.txt";

    private static string UnsentLog => Config.DataPath + "offLocalLog.txt";

    private static string Now => DateTime.Now.ToString("yyyy/MM/dd HH:mm:ss", CultureInfo.InvariantCulture);

    /// <summary>The settings have a threshold for the server and one for the console. The file gets everything.</summary>
    public static void Log(object? message, LogType type)
    {
        var text = message?.ToString() ?? "";
        var (level, name) = type switch
        {
            LogType.Error => (0, "Error"),
            LogType.Warning => (1, "Warning"),
            LogType.Log => (2, "Log"),
            _ => (int.MaxValue, ""),
        };
        if (Config.IsLogToServer && level <= Config.LOGER_NUM_SERVER)
        {
            SetMsgData("LogState", "Nimbra_" + name);
            SendLogToServer("[NIMBRA]:" + text);
        }
        if (Config.IsLogToConsole && level <= Config.LOGER_NUM)
        {
            Debug.Log($"[NIMBRA {(level == 2 ? "INFO" : name.ToUpperInvariant())}]:{text}");
        }
        if (Config.IsLogToFile)
        {
            AppendToFile(LocalLog, $"[{Now}] {type}: {text}\n");
        }
    }

    public static void LogError(object? message) => Log(message, LogType.Error);

    public static void LogWarning(object? message) => Log(message, LogType.Warning);

    /// <summary>Closes the connection. The next message opens another one.</summary>
    public static void UDPClientReset()
    {
        lock (s_gate)
        {
            s_client?.Dispose();
            s_client = null;
        }
    }

    /// <summary>Adds a field to every record from now on.</summary>
    public static void SetMsgData(string key, string? value)
    {
        lock (s_gate)
        {
            if (key.Length <= MaxFieldLength && !(value?.Length > MaxFieldLength) && (s_record.Count < MaxFields || s_record.ContainsKey(key)))
            {
                s_record[key] = value;
            }
        }
    }

    public static void SendLogToServer(string? content)
    {
        if (Config.IsLogToServer && Config.LogConfig is { Count: > 0 })
        {
            uploadLog(content);
        }
    }

    /// <summary>Sends a record, regardless of the settings.</summary>
    public static void uploadLog(string? content)
    {
        lock (s_gate)
        {
            s_record["msg"] = content?.Replace("\n", "").Replace("\t", "");
            s_record.TryAdd("version", Config.version);
            s_record["time"] = DateTime.Now.ToString(CultureInfo.InvariantCulture);
            Send(PluginJson.Write(s_record), Config.log_Cmd_id, Config.log_cmd_type);
            if (s_lastSendSucceeded && !s_isResending && (s_unsent is not null || File.Exists(UnsentLog)))
            {
                s_isResending = true;
                _ = Task.Run(Resend);
            }
        }
    }

    /// <summary>Sends only the text, not a record, with a command and type of its own.</summary>
    public static void SendMsgToServer(string? content, int commandId, int type)
    {
        if (Config.LogConfig is { Count: > 0 })
        {
            lock (s_gate)
            {
                Send(content ?? "", commandId, type);
            }
        }
    }

    /// <summary>Keeps a message until others get through.</summary>
    public static void writeOffLineLog(string? content)
    {
        lock (s_gate)
        {
            s_lastSendSucceeded = false;
            AppendToFile(UnsentLog, $"[{Now}]: {content}\n{Separator}\n");
        }
    }

    /// <summary>Reads the kept messages into memory, and deletes their file.</summary>
    public static void readOffLineLog()
    {
        lock (s_gate)
        {
            if (File.Exists(UnsentLog))
            {
                s_unsent = Config.GetFileContent(UnsentLog).Split(Separator);
                File.Delete(UnsentLog);
            }
        }
    }

    /// <summary>Sends the messages that <see cref="readOffLineLog"/> has read.</summary>
    public static void uploadOffLog()
    {
        string[] unsent;
        lock (s_gate)
        {
            (unsent, s_unsent) = (s_unsent ?? [], null);
        }
        // Skips the empty text after the last separator.
        foreach (var message in unsent.SkipLast(1))
        {
            // Throws if the plug-in has used up its time.
            LuaManager.CheckTime();
            uploadLog(message);
        }
    }

    public static void showDebugLog(Exception error)
    {
        ArgumentNullException.ThrowIfNull(error);
        if (Config.IsPrintLogErrorOnCatch)
        {
            Debug.LogError(error);
        }
        else
        {
            Debug.Log(error);
        }
    }

    public static void ClearLocalLog() => File.Delete(LocalLog);

    /// <summary>All numbers are big-endian; the length counts what follows it.</summary>
    internal static byte[] CreateFrame(long sequence, int commandId, int type, string text)
    {
        var body = Encoding.UTF8.GetBytes(text);
        var frame = new byte[4 + HeaderSize + Math.Min(body.Length, MaxTextBytes)];
        BinaryPrimitives.WriteInt32BigEndian(frame, frame.Length - 4);
        BinaryPrimitives.WriteInt64BigEndian(frame.AsSpan(4), sequence);
        BinaryPrimitives.WriteInt32BigEndian(frame.AsSpan(12), commandId);
        BinaryPrimitives.WriteInt32BigEndian(frame.AsSpan(16), type);
        body.AsSpan(0, frame.Length - 20).CopyTo(frame.AsSpan(20));
        return frame;
    }

    private static void Resend()
    {
        try
        {
            readOffLineLog();
            uploadOffLog();
        }
        catch (Exception e)
        {
            showDebugLog(e);
        }
        lock (s_gate)
        {
            s_isResending = false;
        }
    }

    private static void Send(string text, int commandId, int type)
    {
        try
        {
            var server = (Dictionary<string, object?>)(Config.LogConfig?.FirstOrDefault() ?? throw new InvalidDataException("there is no log server"));
            var address = new IPEndPoint(IPAddress.Parse((string)server["ip"]!), Convert.ToInt32(server["port"], CultureInfo.InvariantCulture));
            if (!PluginNetwork.IsAllowed(address.Address, address.Port))
            {
                // Kept for later, since the plug-ins' server may not have named the allowed ports yet.
                writeOffLineLog(text);
                return;
            }
            s_client ??= new UdpClient(address.AddressFamily);
            s_client.Send(CreateFrame(DateTime.Now.Ticks, commandId, type, text), address);
            s_lastSendSucceeded = true;
        }
        catch (Exception e)
        {
            // The server's address comes from outside: anything may be wrong with it.
            showDebugLog(e);
            writeOffLineLog(text);
        }
    }

    private static void AppendToFile(string path, string text)
    {
        try
        {
            if (new FileInfo(path) is { Exists: true, Length: > MaxFileBytes })
            {
                File.Delete(path);
            }
            File.AppendAllText(path, text);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            showDebugLog(e);
        }
    }
}
