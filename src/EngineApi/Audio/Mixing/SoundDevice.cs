using System.Diagnostics;

namespace EngineApi;

/// <summary>
/// The loudspeakers. A thread of its own opens them, gives them what the mixer has, and looks for others when they are gone. Only this thread
/// ever waits for them: a sound server that has ended or stands still stops nothing else.
/// </summary>
internal sealed class SoundDevice : IDisposable
{
    private const int ChunkFrames = 512;

    /// <summary>Loudspeakers that have taken nothing for so long play nothing.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(0.3);

    private readonly Mixer _mixer;
    private readonly TimeSpan _pause;
    private readonly Func<ISoundCard?>[] _kinds;
    private readonly ManualResetEventSlim _isOver = new();
    private long _taken;

    /// <param name="pause">The time between two looks for loudspeakers.</param>
    /// <param name="kinds">The ways to loudspeakers, the best one first.</param>
    public SoundDevice(Mixer mixer, TimeSpan pause, params Func<ISoundCard?>[] kinds)
    {
        (_mixer, _pause, _kinds) = (mixer, pause, kinds);
        new Thread(Run) { IsBackground = true, Name = "Sound", Priority = ThreadPriority.Highest }.Start();
    }

    /// <summary>They take sound, and so they set the pace.</summary>
    public bool isPlaying => Volatile.Read(ref _taken) is var last and > 0 && Stopwatch.GetElapsedTime(last) < s_patience;

    public void Dispose() => _isOver.Set();

    private void Run()
    {
        // Past a server that has played before, nothing goes straight to the card: the server couldn't have it back.
        var kinds = _kinds;
        for (var isFirst = true; !_isOver.IsSet; isFirst = false)
        {
            if (Array.Find(kinds, kind => TryPlay(kind)) is { } found)
            {
                kinds = [found];
            }
            else if (isFirst)
            {
                Debug.Log("There is no sound device: the game is silent.");
            }
            _isOver.Wait(_pause);
        }
    }

    /// <summary>False when there are no loudspeakers; true when they have played and are gone, or the game is over.</summary>
    private bool TryPlay(Func<ISoundCard?> open)
    {
        using var card = open();
        if (card is null)
        {
            return false;
        }
        var chunk = new float[ChunkFrames * 2];
        do
        {
            Volatile.Write(ref _taken, Stopwatch.GetTimestamp());
            Fill(chunk);
        }
        while (!_isOver.IsSet && card.Play(chunk));
        return true;
    }

    private void Fill(float[] chunk)
    {
        try
        {
            _mixer.Read(chunk);
        }
        catch (Exception e)
        {
            Array.Clear(chunk);
            Debug.LogException(e);
        }
    }
}
