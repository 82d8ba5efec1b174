using System.Numerics;
using ViviZoz.Framework;

namespace ViviZoz.Service.ByteStorage;

/// <summary>Identifies the service.</summary>
public interface IByteStorage;

/// <summary>Owns large blocks of bytes that are cut into regions.</summary>
public sealed class ByteStorage : IByteStorage, IService, IServiceGraph
{
    private const int PictureGap = 2;

    private readonly List<ByteBlock> _blocks = [];
    private Texture2D? _picture;

    /// <summary>The smallest region; a power of two.</summary>
    public static int MinByteArraySize { get; set; } = ByteStorageInstaller.DEFAULT_BYTEARRAY_SIZE;

    public IReadOnlyList<ByteBlock> blocks => _blocks;

    public string Id => "com.tarsk.service.bytestorage";

    public float Width => _blocks[0].PictureWidth + PictureGap;

    public float Height => _blocks.Count * (_blocks[0].PictureHeight + PictureGap);

    /// <summary>The size of the region that is used for this number of bytes.</summary>
    public static int GetProperSize(int size) => checked((int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(size, MinByteArraySize)));

    public void Run(IServiceRunner runner)
    {
        _blocks.Add(new ByteBlock());
        runner.Ready();
    }

    public void Pulse(float delta)
    {
    }

    public void Terminate()
    {
        _blocks.ForEach(static block => block.Dispose());
        _blocks.Clear();
    }

    /// <summary>One pixel for each smallest region. All are green, since nothing counts the references to regions.</summary>
    public Texture2D Draw()
    {
        _picture = _picture.Alive() ?? new Texture2D((int)Width, (int)Height);
        for (var i = 0; i < _blocks.Count; i++)
        {
            _blocks[i].Paint(_picture, PictureGap / 2, i * (_blocks[0].PictureHeight + PictureGap) + PictureGap / 2);
        }
        _picture.Apply();
        return _picture;
    }
}
