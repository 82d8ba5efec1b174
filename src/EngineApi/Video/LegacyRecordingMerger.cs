namespace EngineApi;

/// <summary>Merges recordings of older versions, which wrote frames and sound to two files and left them there if the game ended too early.</summary>
public static class LegacyRecordingMerger
{
    private const string VideoSuffix = ".pictures.mp4";
    private const string SoundSuffix = ".sound";

    /// <summary>Merges all such files in a folder, in the background. If that fails for a video, it is kept without sound.</summary>
    public static Task MergeAll(string folder) => Task.Run(() =>
    {
        if (!Directory.Exists(folder) || !Ffmpeg.isInstalled)
        {
            return;
        }
        foreach (var video in Directory.GetFiles(folder, "*" + VideoSuffix))
        {
            var target = video[..^VideoSuffix.Length];
            using var ffmpeg = Ffmpeg.TryStart("-i", video, "-f", "f32le", "-ar", $"{Mixer.Rate}", "-ac", "2", "-i", target + SoundSuffix,
                "-c:v", "copy", "-c:a", "aac", target);
            ffmpeg?.WaitForExit();
            if (ffmpeg is { ExitCode: 0 })
            {
                File.Delete(video);
            }
            else
            {
                File.Move(video, target, true);
            }
            File.Delete(target + SoundSuffix);
        }
    });
}
