using System.Buffers;
using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Threading.Channels;

namespace EngineApi;

/// <summary>
/// A video that is being written. Frames and sound go to ffmpeg through one pipe, and the length of the sound is the clock for both. Even if the game
/// crashes, the pipe is closed, and ffmpeg finishes the video by itself.
/// </summary>
internal sealed class VideoWriter
{
    private const int FrameRate = 30;
    private const int SamplesPerFrame = Mixer.Rate / FrameRate;
    private const int MaxPendingFrames = 4;

    /// <summary>Recording ends when less than this is free on the disk: the player's other files need it.</summary>
    private const long MinFreeDiskSpace = 16 << 20;

    private readonly string _path;
    private readonly int _bytesPerFrame;
    private readonly Channel<Packet> _packets = Channel.CreateUnbounded<Packet>();
    private int _pendingFrames;
    private long _receivedSamples;
    private long _nextFrame;
    private long _writtenFrames;
    private bool _isEndRequested;

    private VideoWriter(string path, int width, int height, Process ffmpeg)
    {
        (_path, _bytesPerFrame) = (path, width * height * 4);
        ended = Task.Run(() => Write(ffmpeg, AviStream.CreateHeader(width, height, FrameRate, Mixer.Rate)));
    }

    /// <summary>Completed when the video is finished, with or without <see cref="End"/>.</summary>
    public Task<RecordingResult> ended { get; }

    /// <summary>Null without ffmpeg.</summary>
    /// <param name="width">Has to be even, like the height.</param>
    public static VideoWriter? Start(string path, int width, int height) =>
        // In fragments: if the game and ffmpeg are killed, all but the last seconds of the video remains.
        Ffmpeg.TryStart("-f", "avi", "-i", "-", "-vf", "vflip", "-c:v", "libx264", "-preset", "veryfast", "-g", $"{2 * FrameRate}", "-pix_fmt", "yuv420p",
            "-c:a", "aac", "-movflags", "+frag_keyframe+delay_moov", "-flush_packets", "1", path) is { } ffmpeg ? new(path, width, height, ffmpeg) : null;

    /// <summary>
    /// A buffer for the next frame, RGBA with the lowest row first, to hand back to <see cref="Add(byte[])"/>. Null while none is due, or too many are
    /// waiting to be written.
    /// </summary>
    public byte[]? TryRentFrame()
    {
        var currentFrame = Interlocked.Read(ref _receivedSamples) / SamplesPerFrame;
        if (currentFrame < _nextFrame || Volatile.Read(ref _pendingFrames) >= MaxPendingFrames)
        {
            return null;
        }
        _nextFrame = currentFrame + 1;
        return ArrayPool<byte>.Shared.Rent(_bytesPerFrame);
    }

    public void Add(byte[] frame)
    {
        Interlocked.Increment(ref _pendingFrames);
        _packets.Writer.TryWrite(new(frame, _bytesPerFrame, IsFrame: true));
    }

    /// <summary>Takes interleaved left and right samples. The audio thread can call this: it never waits, and throws no errors of the recording.</summary>
    public void Add(ReadOnlySpan<float> sound)
    {
        var bytes = MemoryMarshal.AsBytes(sound);
        var copy = ArrayPool<byte>.Shared.Rent(bytes.Length);
        bytes.CopyTo(copy);
        _packets.Writer.TryWrite(new(copy, bytes.Length, IsFrame: false));
        Interlocked.Add(ref _receivedSamples, sound.Length / 2);
    }

    public void End()
    {
        _isEndRequested = true;
        _packets.Writer.TryComplete();
    }

    private async Task<RecordingResult> Write(Process ffmpeg, byte[] header)
    {
        ffmpeg.Exited += (_, _) => _packets.Writer.TryComplete();
        ffmpeg.EnableRaisingEvents = true;
        try
        {
            await using var pipe = ffmpeg.StandardInput.BaseStream;
            await pipe.WriteAsync(header);
            await WritePackets(pipe);
        }
        catch (IOException)
        {
            // ffmpeg has ended early.
        }
        _packets.Writer.TryComplete();
        await ffmpeg.WaitForExitAsync();
        ffmpeg.Dispose();
        var file = new FileInfo(_path);
        var hasVideo = _writtenFrames > 0 && file is { Exists: true, Length: > 0 };
        if (!hasVideo && file.Exists)
        {
            file.Delete();
        }
        return new(hasVideo, !_isEndRequested && !HasDiskSpace());
    }

    private async Task WritePackets(Stream pipe)
    {
        var writtenSamples = 0L;
        await foreach (var (bytes, length, isFrame) in _packets.Reader.ReadAllAsync())
        {
            if (isFrame)
            {
                if (!HasDiskSpace())
                {
                    return;
                }
                _writtenFrames++;
                await pipe.WriteAsync(AviStream.CreateFrameHeader(length));
                await pipe.WriteAsync(bytes.AsMemory(0, length));
                Interlocked.Decrement(ref _pendingFrames);
            }
            else if (_writtenFrames > 0)
            {
                await pipe.WriteAsync(AviStream.CreateSoundHeader(length));
                await pipe.WriteAsync(bytes.AsMemory(0, length));
                writtenSamples += length / (2 * sizeof(float));
                // An empty frame repeats the one before.
                for (; (_writtenFrames + 1) * SamplesPerFrame <= writtenSamples; _writtenFrames++)
                {
                    await pipe.WriteAsync(AviStream.CreateFrameHeader(0));
                }
            }
            ArrayPool<byte>.Shared.Return(bytes);
        }
    }

    private bool HasDiskSpace()
    {
        try
        {
            return new DriveInfo(Path.GetDirectoryName(_path)!).AvailableFreeSpace > MinFreeDiskSpace;
        }
        catch (IOException)
        {
            // If the disk is the problem, ffmpeg will fail by itself.
            return true;
        }
    }

    private readonly record struct Packet(byte[] Bytes, int Length, bool IsFrame);
}
