// Makes all sounds of the game, or only those with the given names: dotnet run --project tools/sounds [NAME...]
// Effects become wav files; the music needs oggenc (package vorbis-tools).
using Sounds;

var folder = Path.Combine(FindContent(), "Audio");
foreach (var (name, make) in Effects.All)
{
    if (args.Length == 0 || args.Contains(name))
    {
        var sound = make();
        if (!name.EndsWith("_loop"))
        {
            sound.TrimEnd().FadeOut(0.005);
        }
        sound.Normalize(Loudness.GetTarget(name));
        SoundFiles.WriteWav(Path.Combine(folder, "Sounds", name + ".wav"), sound.Samples, sound.Samples);
        Console.WriteLine($"{name}: {sound.Seconds:0.00} s");
    }
}
foreach (var (name, make) in Songs.All)
{
    if (args.Length == 0 || args.Contains(name))
    {
        var (left, right) = make().Finish();
        SoundFiles.WriteOgg(Path.Combine(folder, "Music", name + ".ogg"), left, right);
        Console.WriteLine($"{name}: {left.Length / (double)Sound.Rate:0.00} s");
    }
}

static string FindContent()
{
    for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
    {
        if (Directory.Exists(Path.Combine(at.FullName, "content")))
        {
            return Path.Combine(at.FullName, "content");
        }
    }
    throw new DirectoryNotFoundException("There is no content folder above this program.");
}
