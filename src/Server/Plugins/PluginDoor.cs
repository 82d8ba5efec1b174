/*
 * Listens on the plug-in port through a StreamDoor, which calls Welcome for a socket it lets in.
 * Welcome gives each link its own frames and allowance, and passes what arrives to Answer as UTF-8
 * text. Answer reads a JSON question and replies over the same link.
 */
using System.Net.Sockets;
using System.Text;

namespace Server;

/// <summary>Answers the requests that plug-ins send over their own connection: greetings, and the operator's news.</summary>
internal sealed class PluginDoor : IDisposable
{
    private const int LongestQuestion = 64 * 1024;

    private readonly OperatorFiles _files;
    private readonly TimeProvider _clock;
    private readonly StreamDoor _door;

    private sealed record Question(long Id, string? Call);

    public PluginDoor(ServerOptions options, Budget budget)
    {
        _clock = options.Clock;
        _files = new OperatorFiles(options.DataFolder is { } folder ? Path.Combine(folder, "www", "text") : null);
        _door = new StreamDoor(options, options.PluginPort, budget.PluginLinks, Welcome);
    }

    public int Port => _door.Port;

    public void Dispose() => _door.Dispose();

    private (FramedSocket Link, Func<bool> IsSomebodys) Welcome(Socket socket)
    {
        var frames = new PluginFrames(PluginFrames.DefaultKey, LongestQuestion) { Echoes = true };
        var link = new FramedSocket(socket, frames);
        var allowance = new Allowance(5, 20, _clock);
        link.Received += (_, payload) =>
        {
            // A question beyond the allowance gets no answer, but the link stays open.
            if (allowance.Take())
            {
                Answer(link, Encoding.UTF8.GetString(payload.Span));
            }
        };
        // Plug-ins have no accounts.
        return (link, static () => false);
    }

    private void Answer(FramedSocket link, string text)
    {
        if (GatewayJson.Read<Question>(text) is not { } question)
        {
            link.Close("that was no question");
            return;
        }
        // Missing news still count as an answer: Ok is true and the text empty. An unknown or
        // absent call gives null, and so Ok false.
        var answer = question.Call switch
        {
            "hello" => "Hello!",
            "news" => _files.ReadText("news.txt") ?? "",
            _ => null,
        };
        // The question's Id goes back with the answer, so that the plug-in can match the two.
        link.Send(Encoding.UTF8.GetBytes(GatewayJson.Write(new { question.Id, Ok = answer is not null, Text = answer })));
    }
}
