namespace Server;

/// <summary>A file in the data folder's folder "log". When it is full, it becomes the .old file, in place of the previous one.</summary>
internal sealed class LogFile(string dataFolder, string name)
{
    private const int MaxBytes = 5 << 20;

    private readonly string _path = Path.Combine(dataFolder, "log", name);

    public void Append(string line)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(_path)!);
        if (new FileInfo(_path) is { Exists: true, Length: > MaxBytes })
        {
            File.Move(_path, _path + ".old", overwrite: true);
        }
        File.AppendAllText(_path, line + "\n");
    }
}
