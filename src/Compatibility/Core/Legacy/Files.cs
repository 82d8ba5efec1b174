using System.Text;

namespace Client.Core.Legacy;

/// <summary>A text file of the game in memory, to be read line by line.</summary>
public sealed class Files
{
    private readonly string _file;
    private readonly List<string> _lines = [];
    private StreamReader? _reader;
    private string? _text = "";
    private int _nextLine;

    private Files(string file) => _file = file;

    /// <summary>Null when it can't be opened.</summary>
    public static Files? Create(string file)
    {
        var instance = new Files($"{Application.dataPath}/Resources/{file}");
        if (!instance.OpenFile())
        {
            return null;
        }
        instance.Init();
        return instance;
    }

    public bool OpenFile()
    {
        try
        {
            _reader = new StreamReader(_file, Encoding.Default);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Debug.LogError("open file error " + e.Message);
            return false;
        }
    }

    public void Init()
    {
        using (_reader)
        {
            while (_reader?.ReadLine() is { } line)
            {
                _lines.Add(line);
            }
        }
        _reader = null;
        _text = _lines.Count > 0 ? string.Concat(_lines) : null;
    }

    /// <summary>All lines without their breaks; null when there are none.</summary>
    public string? GetString() => _text;

    /// <summary>Null after the last line.</summary>
    public string? GetNextLine() => _nextLine < _lines.Count ? _lines[_nextLine++] : null;

    public int GetCurrentLineIndex() => _nextLine;

    public int GetLineCount() => _lines.Count;

    public Files ResetLines()
    {
        _nextLine = 0;
        return this;
    }
}
