/*
 * Checks the binary format of MMStream and its behaviour at the limits. Values are written to one
 * stream, whose buffer and length then feed a second one for reading. Reads beyond the end give
 * default values, while writes that are too large are dropped or throw.
 */
namespace Wire.Tests;

public sealed class MMStreamTests
{
    [Fact]
    public void ValuesAreLittleEndianAndRoundTrip()
    {
        using var stream = new MMStream();
        stream.WriteByte(9);
        stream.WriteBool(true);
        stream.WriteInt16(-2);
        stream.WriteInt32(1);
        stream.WriteInt64(-3);
        stream.WriteFloat(1.5f);
        stream.WriteDouble(-0.25);
        stream.WriteString("aé");
        stream.WriteBytesWithHead([7, 8]);

        // The count before the string is 4: one byte for a, two for é in UTF-8 and a closing zero.
        // The byte array has its count of 2 and no terminator.
        Assert.Equal(
            "0901FEFF01000000FDFFFFFFFFFFFFFF0000C03F000000000000D0BF" + "0400000061C3A900" + "020000000708",
            Convert.ToHexString(stream.Written));

        // The buffer can be longer than what was written, so the length has to be passed along.
        var reader = new MMStream(stream.buffer, stream.Length);
        Assert.Equal((9, true, -2), (reader.ReadByte(), reader.ReadBool(), reader.ReadInt16()));
        Assert.Equal((1, -3), (reader.ReadInt32(), reader.ReadInt64()));
        Assert.Equal((1.5f, -0.25, "aé"), (reader.ReadFloat(), reader.ReadDouble(), reader.ReadString()));
        Assert.Equal([7, 8], reader.ReadBytes());
        Assert.False(reader.Readable(1));
    }

    [Fact]
    public void ReadingStopsAtTheEndOfTheMessage()
    {
        var reader = new MMStream([1, 2, 3, 99, 99, 99, 99], 3);
        // An int needs four bytes but three are left, so the result is 0 and the position stays
        // put, leaving the bytes to smaller reads.
        Assert.Equal((0, 0), (reader.ReadInt32(), reader.read_pos));
        // The byte 2 reads as false: only 1 counts as true here.
        Assert.Equal((1, false, 3), (reader.ReadByte(), reader.ReadBool(), reader.ReadByte()));
        Assert.Equal((0, "", null), (reader.ReadByte(), reader.ReadString(), reader.ReadBytes()));

        // This reader starts at an offset of 2, and ResetReader goes back there, not to the start
        // of the array.
        var tail = new MMStream([0, 0, 5, 6], 2, 2);
        Assert.Equal((5, 6, 0), (tail.ReadByte(), tail.ReadByte(), tail.ReadByte()));
        tail.ResetReader();
        Assert.Equal(5, tail.ReadByte());
    }

    /// <summary>
    /// Four bytes follow the count, so 5 is just too many. Adding int.MaxValue to a position would
    /// overflow, which a bounds check has to withstand.
    /// </summary>
    [Theory]
    [InlineData(-1)]
    [InlineData(5)]
    [InlineData(int.MaxValue)]
    public void InvalidCountReadsAsEmpty(int count)
    {
        using var stream = new MMStream();
        stream.WriteInt32(count);
        stream.WriteInt32(0x01010101);
        var reader = new MMStream(stream.buffer, stream.Length);
        Assert.Equal("", reader.ReadString());
        reader.ResetReader();
        Assert.Null(reader.ReadBytes());
        reader.ResetReader();
        reader.SkipString();
        // SkipString passes only the count itself when that is invalid.
        Assert.Equal(4, reader.read_pos);
    }

    [Fact]
    public void OversizedWritesAreRejected()
    {
        List<string> errors = [];
        WireLog.Error = errors.Add;
        using var stream = new MMStream();
        stream.WriteBytes(new byte[MMStream.MAX_WRITE_BYTES + 1]);
        stream.WriteString(new string('x', MMStream.MAX_WRITE_BYTES + 1));
        // Both writes exceed the limit by one and leave nothing behind, not even a count.
        Assert.Equal(0, stream.Length);

        stream.WriteBytes(new byte[MMStream.MAX_WRITE_BYTES]);
        stream.WriteBytes(new byte[MMStream.MAX_WRITE_BYTES]);
        var full = stream.Length;
        // Each write is within its own limit, but the stream has no room left: this throws, logs
        // the only error and keeps the length.
        Assert.Throws<InvalidOperationException>(() => stream.WriteBytes(new byte[5000]));
        Assert.Equal(full, stream.Length);
        Assert.Equal(["MMStream.CheckSize size error size=5000  length=40960"], errors);
    }

    [Fact]
    public void ForeignBuffersAreNotPooled()
    {
        // The array has the pool's usual size, so its size alone can't tell it apart.
        var foreignBuffer = new byte[MMStream.DefaultBufferSize];
        var wrapped = new MMStream(foreignBuffer, foreignBuffer.Length);
        wrapped.Dispose();
        wrapped.Dispose();

        // The streams aren't disposed, so each one takes another buffer and a pooled foreign array
        // would turn up.
        for (var i = 0; i < 600; i++)
        {
            Assert.NotSame(foreignBuffer, new MMStream().buffer);
        }
    }
}
