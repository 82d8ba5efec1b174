namespace Sounds;

/// <summary>Notes that sound together, by names like C, Am, F7, Dm7 or Cmaj7. Notes count half steps; 60 is the middle C.</summary>
internal sealed class Chord
{
    private readonly int _root;
    private readonly int[] _steps;

    private Chord(int root, int[] steps) => (_root, _steps) = (root, steps);

    public static Chord Parse(string name)
    {
        var accidental = name.Length > 1 && name[1] is '#' or 'b' ? 1 : 0;
        return new Chord(ParseNote(name[..(1 + accidental)] + "4") % 12, name[(1 + accidental)..] switch
        {
            "" => [0, 4, 7],
            "m" => [0, 3, 7],
            "7" => [0, 4, 7, 10],
            "m7" => [0, 3, 7, 10],
            "maj7" => [0, 4, 7, 11],
            var other => throw new FormatException($"No chord ends with {other}."),
        });
    }

    public static int ParseNote(string name)
    {
        var semitone = "C D EF G A B".IndexOf(name[0]);
        semitone += name[1] == '#' ? 1 : name[1] == 'b' ? -1 : 0;
        return (name[^1] - '0' + 1) * 12 + semitone;
    }

    public static double Hertz(int note) => 440 * Math.Pow(2, (note - 69) / 12.0);

    /// <summary>All its notes in the octave above a lowest one.</summary>
    public IEnumerable<int> GetNotes(int lowest) => _steps.Select(step => lowest + (_root + step - lowest % 12 + 24) % 12).Order();

    /// <summary>Its root (1), third (3), fifth (5) or the root an octave up (8), in the bass.</summary>
    public int Bass(char which) => 28 + (_root - 28 % 12 + 12) % 12 + which switch { '3' => _steps[1], '5' => 7, '8' => 12, _ => 0 };
}
