/*
 * Binds a datagram socket and runs one background loop that reads, checks and appends reports to
 * "plugin.log", one line each. Parse does the checking without touching any state. Disposing the
 * socket is what ends the loop.
 */
using System.Buffers.Binary;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Server;

/// <summary>Receives reports from plug-ins on players' computers and writes them to a file of the server. It sends no response.</summary>
internal sealed class PluginLog : IDisposable
{
    /// <summary>
    /// The total length is at offset 0, the command at offset 12, and the text starts at offset 20.
    /// </summary>
    private const int HeaderSize = 20;

    private readonly Socket _socket;
    private readonly LogFile? _file;
    private readonly RateLimiter _limiter;
    private readonly TimeProvider _clock;

    public PluginLog(ServerOptions options)
    {
        _clock = options.Clock;
        _limiter = new RateLimiter(perSecond: 50, burst: 200, _clock);
        _file = options.DataFolder is { } folder ? new(folder, "plugin.log") : null;
        _socket = Ports.OpenDatagrams(options, options.PluginLogPort);
        _ = Task.Run(Receive);
    }

    public int Port => ((IPEndPoint)_socket.LocalEndPoint!).Port;

    public void Dispose() => _socket.Dispose();

    /// <summary>Null if the datagram isn't a report. The command is the number of the report's kind, as plug-ins send it.</summary>
    public static (int Command, string Text)? Parse(ReadOnlySpan<byte> datagram)
    {
        // The length field doesn't count its own four bytes: a datagram of 25 bytes must start
        // with 21, and has 5 bytes of text.
        if (datagram.Length < HeaderSize || BinaryPrimitives.ReadInt32BigEndian(datagram) != datagram.Length - 4)
        {
            return null;
        }
        // Line breaks are control characters too, so dropping them keeps a report on one line of
        // the log.
        return (BinaryPrimitives.ReadInt32BigEndian(datagram[12..]),
            new string([.. Encoding.UTF8.GetString(datagram[HeaderSize..]).Where(static character => !char.IsControl(character))]));
    }

    private async Task Receive()
    {
        var buffer = new byte[64 * 1024];
        while (true)
        {
            try
            {
                var count = await _socket.ReceiveAsync(buffer, SocketFlags.None).ConfigureAwait(false);
                // The limiter is asked before parsing, so malformed datagrams also use up the
                // allowance. Parse copies the text into a string, so the buffer can be reused.
                if (_file is not null && _limiter.TryTake() && Parse(buffer.AsSpan(0, count)) is var (command, text))
                {
                    _file.Append($"{_clock.GetUtcNow().ToString("u", CultureInfo.InvariantCulture)} {command} {text}");
                }
            }
            catch (Exception e) when (e is ObjectDisposedException || e is SocketException { SocketErrorCode: SocketError.OperationAborted })
            {
                return;
            }
            catch (Exception e) when (e is SocketException or IOException or UnauthorizedAccessException)
            {
                // The loop goes on, so a failed write loses only one report.
                WireLog.InfoThrottled($"plug-in log: {e.Message}");
            }
        }
    }
}
