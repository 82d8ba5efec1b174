namespace EngineApi;

/// <summary>Films were once made in two halves, and a game that ended before its film left them.</summary>
public static class FilmHalves
{
    private const string Pictures = ".pictures.mp4";
    private const string Sound = ".sound";

    /// <summary>Joins them on the side. Where that fails, the pictures alone are the film.</summary>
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
