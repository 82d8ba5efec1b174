namespace Sounds;

/// <summary>Builds a looping song from parts, in bars of eight steps, and mixes it in stereo.</summary>
internal sealed class Song(double beatsPerMinute, double swing = 0)
{
    public const int StepsPerBar = 8;

    private readonly double _stepSeconds = 30 / beatsPerMinute;
    private readonly List<(Func<Sound> Make, double Time, double Gain, double Pan, double Reverb)> _notes = [];
    private string[] _chords = [];
    private int _firstBar;

    /// <summary>Adds a part: a chord for each bar (or two, joined by a comma), and the instruments that play in it. Each part counts its bars from 0.</summary>
    public Song Part(string chords, params Action<Song>[] players)
    {
        _firstBar += _chords.Length;
        _chords = chords.Split(' ');
        foreach (var play in players)
        {
            play(this);
        }
        return this;
    }

    /// <summary>Adds notes like "C5 . E5 - | ...": a dot is a rest, a dash holds a note, "|" separates bars, and "+" joins simultaneous notes.</summary>
    /// <param name="up">The number of semitones by which the notes are transposed up.</param>
    public Song Play(Func<double, double, Sound> instrument, string notes, double gain, double pan = 0, double reverb = 0.15, int fromBar = 0, int up = 0)
    {
        var steps = notes.Split([' ', '|', '\n'], StringSplitOptions.RemoveEmptyEntries);
        for (var i = 0; i < steps.Length; i++)
        {
            if (steps[i] is "." or "-")
            {
                continue;
            }
            var held = 1;
            while (i + held < steps.Length && steps[i + held] == "-")
            {
                held++;
            }
            foreach (var note in steps[i].Split('+'))
            {
                AddNote(() => instrument(Chord.Hertz(Chord.ParseNote(note) + up), held * _stepSeconds * 0.95), fromBar * StepsPerBar + i, gain, pan, reverb);
            }
        }
        return this;
    }

    /// <summary>Adds the chords as an accompaniment: played where the rhythm of one bar has an x, and softly at an o.</summary>
    public Song Chords(Func<double, double, Sound> instrument, string rhythm, int lowest, double gain, double pan = 0, double reverb = 0.15)
    {
        ForEachStroke(rhythm, (chord, stroke, step, held) =>
        {
            var late = 0.0;
            foreach (var note in chord.GetNotes(lowest))
            {
                AddNote(() => instrument(Chord.Hertz(note), held * _stepSeconds * 0.9), step, stroke == 'o' ? gain * 0.5 : gain, pan, reverb, late);
                // A hand doesn't strike all strings at once.
                late += 0.009;
            }
        });
        return this;
    }

    /// <summary>Adds the chords note by note: 1 is the lowest note, and numbers after the highest continue an octave up.</summary>
    public Song Arpeggio(Func<double, double, Sound> instrument, string rhythm, int lowest, double gain, double pan = 0, double reverb = 0.15)
    {
        ForEachStroke(rhythm, (chord, which, step, held) =>
        {
            var (octave, note) = Math.DivRem(which - '1', chord.GetNotes(lowest).Count());
            AddNote(() => instrument(Chord.Hertz(chord.GetNotes(lowest).ElementAt(note) + 12 * octave), held * _stepSeconds * 0.95), step, gain, pan, reverb);
        });
        return this;
    }

    /// <summary>Adds a bass below the chords: 1 for the root, 3 for the third, 5 for the fifth, 8 for the octave.</summary>
    public Song Bass(string rhythm, double gain)
    {
        ForEachStroke(
            rhythm, (chord, which, step, held) =>
                AddNote(() => Instruments.Bass(Chord.Hertz(chord.Bass(which)), held * _stepSeconds * 0.85), step, gain, 0, 0));
        return this;
    }

    /// <summary>Adds drums as "x.o.": x is a stroke, o a soft one; the pattern repeats until the end of the part.</summary>
    public Song Beat(Func<Sound> drum, string pattern, double gain, double pan = 0, double reverb = 0.05, int fromBar = 0)
    {
        for (var step = fromBar * StepsPerBar; step < _chords.Length * StepsPerBar; step++)
        {
            var stroke = pattern[step % pattern.Length];
            if (stroke != '.')
            {
                AddNote(drum, step, stroke == 'x' ? gain : gain * 0.45, pan, reverb);
            }
        }
        return this;
    }

    /// <summary>Mixes the song, adds reverb and adjusts the loudness. What rings on after the end is mixed into the beginning.</summary>
    public (float[] Left, float[] Right) Finish()
    {
        var length = (int)((_firstBar + _chords.Length) * StepsPerBar * _stepSeconds * Sound.Rate);
        var (left, right, reverb) = (new float[length], new float[length], new float[length]);
        foreach (var note in _notes)
        {
            var samples = note.Make().Samples;
            var start = (int)(note.Time * Sound.Rate);
            var (toLeft, toRight) = ((float)(note.Gain * Math.Min(1, 1 - note.Pan)), (float)(note.Gain * Math.Min(1, 1 + note.Pan)));
            for (var i = 0; i < samples.Length; i++)
            {
                var at = (start + i) % length;
                left[at] += samples[i] * toLeft;
                right[at] += samples[i] * toRight;
                reverb[at] += samples[i] * (float)(note.Gain * note.Reverb);
            }
        }
        AddReverb(left, reverb, 0);
        AddReverb(right, reverb, 23);
        RemoveDcOffset(left);
        RemoveDcOffset(right);
        var both = new float[length];
        for (var i = 0; i < both.Length; i++)
        {
            both[i] = (left[i] + right[i]) / 2;
        }
        var gain = Math.Pow(10, (Loudness.Music - Loudness.Measure(both, Sound.Rate)) / 20);
        foreach (var side in new[] { left, right })
        {
            for (var i = 0; i < side.Length; i++)
            {
                side[i] = (float)(Math.Tanh(side[i] * gain / 0.85) * 0.85);
            }
        }
        return (left, right);
    }

    // Swing delays every second step.
    private void AddNote(Func<Sound> make, int step, double gain, double pan, double reverb, double late = 0) =>
        _notes.Add((make, (_firstBar * StepsPerBar + step + (step % 2 == 1 ? swing : 0)) * _stepSeconds + late, gain, pan, reverb));

    private static void AddReverb(float[] side, float[] reverb, int spread)
    {
        // Only the second pass is used, so that the beginning of the loop contains the reverb of its end.
        var wet = new Reverb(1.4, spread).Run([.. reverb, .. reverb], 0);
        for (var i = 0; i < side.Length; i++)
        {
            side[i] += wet[side.Length + i];
        }
    }

    private static void RemoveDcOffset(float[] side)
    {
        var average = side.Average();
        for (var i = 0; i < side.Length; i++)
        {
            side[i] -= average;
        }
    }

    private void ForEachStroke(string rhythm, Action<Chord, char, int, int> strike)
    {
        for (var step = 0; step < _chords.Length * StepsPerBar; step++)
        {
            var position = step % rhythm.Length;
            if (rhythm[position] is '.' or '-')
            {
                continue;
            }
            var held = 1;
            while (position + held < rhythm.Length && rhythm[position + held] == '-')
            {
                held++;
            }
            var inBar = _chords[step / StepsPerBar].Split(',');
            strike(Chord.Parse(inBar[step % StepsPerBar * inBar.Length / StepsPerBar]), rhythm[position], step, held);
        }
    }
}
