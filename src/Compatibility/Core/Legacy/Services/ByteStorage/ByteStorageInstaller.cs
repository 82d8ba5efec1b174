using ViviZoz.Framework;

namespace ViviZoz.Service.ByteStorage;

/// <summary>Installs the <see cref="ByteStorage"/>, and sets the byte order, the size of blocks and the minimum size of the regions in them.</summary>
public sealed class ByteStorageInstaller : ServiceInstaller<IByteStorage>
{
    internal const int DEFAULT_BUFFER_SIZE = 64;
    internal const int DEFAULT_BYTEARRAY_SIZE = 32;

    public bool BigEndian = true;

    /// <summary>In KiB.</summary>
    public int BufferSize = DEFAULT_BUFFER_SIZE;

    public int MinByteArraySize = DEFAULT_BYTEARRAY_SIZE;

    protected override IService Create()
    {
        ByteArray.BigEndian = BigEndian;
        ByteBlock.BufferSize = BufferSize * 1024;
        ByteStorage.MinByteArraySize = MinByteArraySize;
        return new ByteStorage();
    }
}
