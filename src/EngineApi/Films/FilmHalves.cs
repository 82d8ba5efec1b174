namespace EngineApi;

/// <summary>Older versions recorded frames and sound to two files, and left them there if the game ended too early.</summary>
public static class FilmHalves
{
    private const string Pictures = ".pictures.mp4";
    private const string Sound = ".sound";

    /// <summary>Joins them in the background. If that fails, the video stays without sound.</summary>
    public static Task Join(string folder) => Task.Run(() =>
    {
        if (!Directory.Exists(folder) || !FilmTool.isThere)
        {
            return;
        }
        foreach (var pictures in Directory.GetFiles(folder, "*" + Pictures))
        {
            var film = pictures[..^Pictures.Length];
            using var joining = FilmTool.TryStart("-i", pictures, "-f", "f32le", "-ar", $"{Mixer.Rate}", "-ac", "2", "-i", film + Sound,
                "-c:v", "copy", "-c:a", "aac", film);
            joining?.WaitForExit();
            if (joining is { ExitCode: 0 })
            {
                File.Delete(pictures);
            }
            else
            {
                File.Move(pictures, film, true);
            }
            File.Delete(film + Sound);
        }
    });
}
