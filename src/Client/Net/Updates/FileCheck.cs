using Client.Core;

namespace Client.Net;

/// <summary>Finds the files of an update that are missing on this machine. Works on the thread pool.</summary>
internal sealed class FileCheck
{
    private const int MinThreads = 6;

    private readonly string _update;
    private readonly FileVersionList _list;
    private readonly Dictionary<string, string> _builtIn;
    private readonly Task<List<FileVersion>> _work;
    private int _checked;

    /// <param name="update">The name of the update.</param>
    /// <param name="builtIn">The digests of the files that came with the program, by their paths.</param>
    public FileCheck(string update, FileVersionList list, Dictionary<string, string> builtIn)
    {
        (_update, _list, _builtIn) = (update, list, builtIn);
        _work = Task.Run(FindMissing);
    }

    public int Total => _list.files.Count;

    public int CheckedFiles => Volatile.Read(ref _checked);

    public bool IsDone => _work.IsCompleted;

    /// <summary>A file that can't be read counts as missing.</summary>
    public List<FileVersion> Missing => _work.Result;

    private List<FileVersion> FindMissing()
    {
        var options = new ParallelOptions { MaxDegreeOfParallelism = Math.Max(MinThreads, Environment.ProcessorCount * 2) };
        var isPresent = new bool[Total];
        Parallel.For(0, Total, options, i =>
        {
            isPresent[i] = IsPresent(_list.files[i]);
            Interlocked.Increment(ref _checked);
        });
        return [.. _list.files.Where((_, i) => !isPresent[i]).OrderByDescending(static entry => entry.size)];
    }

    private bool IsPresent(FileVersion entry) => UpdateStorage.Find(entry, _update) is not null || GetBuiltInDigest(entry.file) == entry.md5;

    /// <summary>An unpackaged build has no list of digests: there the file itself is hashed.</summary>
    private string? GetBuiltInDigest(string file)
    {
        const string Content = "Content/";
        return _builtIn.TryGetValue(file, out var digest) ? digest
            : _builtIn.Count == 0 && file.StartsWith(Content, StringComparison.Ordinal)
                && SafePath.Combine(ContentFiles.basePath, file[Content.Length..]) is { } path && File.Exists(path)
            ? MD5Code.GetMD5HashFromFile(path)
            : null;
    }
}
