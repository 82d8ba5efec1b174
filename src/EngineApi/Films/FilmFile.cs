using System.Buffers;
using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Threading.Channels;

namespace EngineApi;

/// <summary>
/// A video that is being written. Frames and sound go to ffmpeg through one pipe, and the length of the sound is the clock for both. However the game ends,
/// the pipe is closed then, and ffmpeg finishes the video by itself.
/// </summary>
internal sealed class FilmFile
{
    private const int Rate = 30;
    private const int FramesOfPicture = Mixer.Rate / Rate;
    private const int MostWaiting = 4;

    /// <summary>Recording ends when less than this is free on the disk: the player's other files need it.</summary>
    private const long RoomForPlayer = 16 << 20;

    private readonly string _path;
    private readonly int _pictureBytes;
    private readonly Channel<Piece> _pieces = Channel.CreateUnbounded<Piece>();
    private int _waiting;
    private long _heard;
    private long _nextPicture;
    private long _shown;
    private bool _isWanted;

    private FilmFile(string path, int width, int height, Process tool)
    {
        (_path, _pictureBytes) = (path, width * height * 4);
        ended = Task.Run(() => Write(tool, AviStream.Begin(width, height, Rate, Mixer.Rate)));
    }

    /// <summary>Completed when the video is finished, with or without <see cref="End"/>.</summary>
    public Task<FilmEnd> ended { get; }

    /// <summary>Null without ffmpeg.</summary>
    /// <param name="width">Has to be even, like the height.</param>
    public static FilmFile? Begin(string path, int width, int height) =>
        // In fragments that can be played by themselves: if both programs are killed, the video exists up to then.
        FilmTool.TryStart("-f", "avi", "-i", "-", "-vf", "vflip", "-c:v", "libx264", "-preset", "veryfast", "-g", $"{2 * Rate}", "-pix_fmt", "yuv420p",
            "-c:a", "aac", "-movflags", "+frag_keyframe+delay_moov", "-flush_packets", "1", path) is { } tool ? new(path, width, height, tool) : null;

    /// <summary>A buffer for the next frame, RGBA with the lowest row first, to hand back to <see cref="Add(byte[])"/>. Null while none is due.</summary>
    public byte[]? TryBeginPicture()
    {
        var now = Interlocked.Read(ref _heard) / FramesOfPicture;
        if (now < _nextPicture || Volatile.Read(ref _waiting) >= MostWaiting)
        {
            return null;
        }
        _nextPicture = now + 1;
        return ArrayPool<byte>.Shared.Rent(_pictureBytes);
    }

    public void Add(byte[] picture)
    {
        Interlocked.Increment(ref _waiting);
        _pieces.Writer.TryWrite(new(picture, _pictureBytes, true));
    }

    /// <summary>Takes interleaved left and right samples. For the audio thread: it never waits, and errors of the recording don't reach it.</summary>
    public void Add(ReadOnlySpan<float> sound)
    {
        var bytes = MemoryMarshal.AsBytes(sound);
        var copy = ArrayPool<byte>.Shared.Rent(bytes.Length);
        bytes.CopyTo(copy);
        _pieces.Writer.TryWrite(new(copy, bytes.Length, false));
        Interlocked.Add(ref _heard, sound.Length / 2);
    }

    public void End()
    {
        _isWanted = true;
        _pieces.Writer.TryComplete();
    }

    private async Task<FilmEnd> Write(Process tool, byte[] head)
    {
        tool.Exited += (_, _) => _pieces.Writer.TryComplete();
        tool.EnableRaisingEvents = true;
        try
        {
            await using var pipe = tool.StandardInput.BaseStream;
            await pipe.WriteAsync(head);
            await WritePieces(pipe);
        }
        catch (IOException)
        {
            // ffmpeg has ended early.
        }
        _pieces.Writer.TryComplete();
        await tool.WaitForExitAsync();
        tool.Dispose();
        var film = new FileInfo(_path);
        var hasFilm = _shown > 0 && film is { Exists: true, Length: > 0 };
        if (!hasFilm && film.Exists)
        {
            film.Delete();
        }
        return new(hasFilm, !_isWanted && !HasRoom());
    }

    private async Task WritePieces(Stream pipe)
    {
        var heard = 0L;
        await foreach (var (bytes, length, isPicture) in _pieces.Reader.ReadAllAsync())
        {
            if (isPicture)
            {
                if (!HasRoom())
                {
                    return;
                }
                _shown++;
                await pipe.WriteAsync(AviStream.PictureHead(length));
                await pipe.WriteAsync(bytes.AsMemory(0, length));
                Interlocked.Decrement(ref _waiting);
            }
            else if (_shown > 0)
            {
                await pipe.WriteAsync(AviStream.SoundHead(length));
                await pipe.WriteAsync(bytes.AsMemory(0, length));
                heard += length / (2 * sizeof(float));
                // An empty frame repeats the one before.
                for (; (_shown + 1) * FramesOfPicture <= heard; _shown++)
                {
                    await pipe.WriteAsync(AviStream.PictureHead(0));
                }
            }
            ArrayPool<byte>.Shared.Return(bytes);
        }
    }

    private bool HasRoom()
    {
        try
        {
            return new DriveInfo(Path.GetDirectoryName(_path)!).AvailableFreeSpace > RoomForPlayer;
        }
        catch (IOException)
        {
            // If the disk is the problem, ffmpeg will fail by itself.
            return true;
        }
    }

    private readonly record struct Piece(byte[] Bytes, int Length, bool IsPicture);
}
