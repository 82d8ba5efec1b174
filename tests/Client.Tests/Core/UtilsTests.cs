/*
 * Tests the helpers for server time, messages, display text, angles and file names. Utils keeps
 * its clock and server time in static members, so the constructor puts in a fixed clock and
 * Dispose restores the system's. Tests advance time by changing Now.
 */
using Client.Core;
using Client.Core.Legacy;

namespace Client.Tests.Core;

public sealed class UtilsTests : IDisposable
{
    private readonly FixedClock _clock = new() { Now = new DateTimeOffset(2024, 3, 5, 6, 7, 8, TimeSpan.Zero) };

    private sealed class FixedClock : TimeProvider
    {
        public DateTimeOffset Now { get; set; }

        public override DateTimeOffset GetUtcNow() => Now;

        /// <summary>
        /// With UTC as the local zone, the expected hours don't depend on the machine.
        /// </summary>
        public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
    }

    public UtilsTests() => Utils.Clock = _clock;

    public void Dispose()
    {
        Utils.Clock = TimeProvider.System;
        Utils.ServerTime = Utils.ServerTimeDelta = 0;
    }

    [Fact]
    public void ServerTimeContinuesFromLastReport()
    {
        var now = Utils.GetTimestampSecondsInt();
        // The server is an hour behind: it is 06:07:08 on a Tuesday here and 05:07:08 there. Ten
        // seconds later this gives hour 5, second 18 and day 2.
        Utils.SetCurrentServerTime(now - 3600);
        Assert.True(UtilsExtras.IsServerTimeValid());

        _clock.Now += TimeSpan.FromSeconds(10);
        Assert.Equal(now - 3590, Utils.GetServerTimestampSeconds());
        Assert.Equal((5, 18, 2), (UtilsExtras.GetServerTimeLocalHour(), UtilsExtras.GetServerTimeLocalSecond(), UtilsExtras.GetServerTimeLocalDayOfWeek()));
        // It is only valid in the second of the report.
        Assert.False(UtilsExtras.IsServerTimeValid());
    }

    [Fact]
    public void RoomMessageRoundTrips()
    {
        var message = new EnterRoomMsg { peer_name = "é", OBSOLETE_rand_seed = uint.MaxValue };
        Assert.Equal(message, UtilsExtras.ConvertToRpc(UtilsExtras.ConvertToBytes(message)));
    }

    /// <summary>
    /// Thousands are cut off, not rounded, so 999998 is still 999k.
    /// </summary>
    [Theory]
    [InlineData(999, "999")]
    [InlineData(1000, "1k")]
    [InlineData(999998, "999k")]
    [InlineData(999999, "999k+")]
    public void AbbreviatesNumberOfLikes(long like, string text) => Assert.Equal(text, Utils.GetMapInfoLikeShowString(like));

    [Fact]
    public void PadsTimePartsToTwoDigits()
    {
        // The parts are minutes, seconds and hundredths: 65.25 s is 1 min, 5 s and 25 hundredths.
        Assert.Equal("01:05:25", Utils.GetTimeFormat00_00_00(65.25f, ":"));
        Assert.Equal("00:59", UtilsExtras.GetTimeFormat00_00(59, ":"));
        // Minutes aren't carried into hours, so 6000 s shows as 100 minutes.
        Assert.Equal("100:00", UtilsExtras.GetTimeFormat00_00(6000, ":"));
    }

    /// <summary>
    /// The angle is counted from the x axis toward y and stays positive: (1, -1) gives 315, not
    /// -45.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 45)]
    [InlineData(1, -1, 315)]
    [InlineData(-1, 1, 135)]
    [InlineData(-1, -1, 225)]
    // Along an axis, the result is always 0.
    [InlineData(0, 1, 0)]
    public void ComputesDirectionInDegrees(float x, float y, float degrees) =>
        Assert.Equal(degrees, UtilsExtras.GetDegree(Vector2.zero, new Vector2(x, y)), 0.001f);

    /// <summary>
    /// The path keeps its final slash, and a dot in a folder name isn't taken for an extension.
    /// Without a folder, the name keeps its extension.
    /// </summary>
    [Theory]
    [InlineData("a/b/c.txt", "c", "a/b/")]
    [InlineData("a.b/c", "c", "a.b/")]
    [InlineData("c.txt", "c.txt", "")]
    public void SplitsFileNameAndPath(string file, string name, string path) =>
        Assert.Equal((name, path), (Util.GetFileName(file), Util.GetFilePath(file)));
}
