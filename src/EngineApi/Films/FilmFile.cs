using System.Buffers;
using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Threading.Channels;

namespace EngineApi;

/// <summary>
/// A film on its way to the disk. Pictures and sound go to the film program through one pipe, and the sound's length is the clock of both. However
/// this program ends, the pipe ends with it, and the other one finishes the film alone.
/// </summary>
internal sealed class FilmFile
{
    private const int Rate = 30;
    private const int FramesOfPicture = Mixer.Rate / Rate;
    private const int MostWaiting = 4;

    /// <summary>A film never takes the last of the disk: the player's other files need it.</summary>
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

    /// <summary>Comes whether <see cref="End"/> was asked for or not.</summary>
    public Task<FilmEnd> ended { get; }

    /// <summary>Null without the film program.</summary>
    /// <param name="width">It and the height are even.</param>
    public static FilmFile? Begin(string path, int width, int height) =>
        // In parts that can be seen alone: should both programs end at once, there is a film up to then.
        FilmTool.TryStart("-f", "avi", "-i", "-", "-vf", "vflip", "-c:v", "libx264", "-preset", "veryfast", "-g", $"{2 * Rate}", "-pix_fmt", "yuv420p",
            "-c:a", "aac", "-movflags", "+frag_keyframe+delay_moov", "-flush_packets", "1", path) is { } tool ? new(path, width, height, tool) : null;

    /// <summary>A place for the next picture, RGBA with the lowest row first; it has to come back by <see cref="Add(byte[])"/>. Null while none is due.</summary>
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

    /// <summary>Left and right samples in turn. For the loudspeakers' thread: it never waits, and nothing that happens to the film reaches it.</summary>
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
            // The film program has given up.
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
                // An empty one stands for the picture before.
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
            // The film program will find out what is wrong.
            return true;
        }
    }

    private readonly record struct Piece(byte[] Bytes, int Length, bool IsPicture);
}
