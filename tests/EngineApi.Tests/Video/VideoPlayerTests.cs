/*
 * Lets ffmpeg make a short red film in a temporary folder and plays it twice on the same
 * VideoPlayer. Both rounds must report the same events, so nothing of the first may remain in the
 * second.
 */
using EngineApi.UI;

namespace EngineApi.Tests.Video;

public sealed class VideoPlayerTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose()
    {
        _host.Dispose();
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void VideoPlayerPlaysSameVideoTwice()
    {
        var path = Path.Combine(_folder, "film.mp4");
        using var tool = Ffmpeg.TryStart("-f", "lavfi", "-i", "color=red:s=64x32:d=0.2", path);
        Assert.NotNull(tool);
        tool.WaitForExit();
        var player = new GameObject("Video", typeof(RawImage), typeof(VideoPlayer)).GetComponent<VideoPlayer>()!;
        List<string> events = [];
        player.Started += () => events.Add("started");
        player.Ended += hasShownFrames => events.Add($"ended {hasShownFrames}");
        for (var i = 0; i < 2; i++)
        {
            events.Clear();
            player.Play(path);
            // Each check runs a frame, because the player needs frames to get on. The result is
            // ignored: after 20 seconds without an end, the comparison below fails and shows the
            // events.
            SpinWait.SpinUntil(() =>
            {
                _host.RunFrames();
                return events.Contains("ended True");
            }, TimeSpan.FromSeconds(20));
            Assert.Equal(["started", "ended True"], events);
        }
    }
}
