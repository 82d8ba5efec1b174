namespace Sounds;

/// <summary>A loop in the making: tracks of notes in bars of eight steps, mixed to both sides.</summary>
internal sealed class Song(double beatsPerMinute, int bars, double swing = 0)
{
    public const int StepsPerBar = 8;

    private readonly double _step = 30 / beatsPerMinute;
    private readonly float[] _left = new float[(int)(bars * StepsPerBar * 30 / beatsPerMinute * Sound.Rate)];
    private readonly float[] _right = new float[(int)(bars * StepsPerBar * 30 / beatsPerMinute * Sound.Rate)];
    private readonly float[] _room = new float[(int)(bars * StepsPerBar * 30 / beatsPerMinute * Sound.Rate)];

    /// <summary>Notes as "C5 . E5 - | ...": a dot rests, a dash holds on, bars part at the stroke; several notes at once join with "+".</summary>
    public Song Play(Func<double, double, Sound> instrument, string notes, double gain, double pan = 0, double room = 0.15, int fromBar = 0)
    {
        var step = fromBar * StepsPerBar;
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
                Put(instrument(Chord.Hertz(Chord.Note(note)), held * _step * 0.95), TimeOf(step + i), gain, pan, room);
            }
        }
        return this;
    }

    /// <summary>
    /// Accompaniment: chords bar by bar (two in a bar join with a comma), struck where the rhythm of one bar has an x, softly at an o.
    /// </summary>
    public Song Chords(Func<double, double, Sound> instrument, string chords, string rhythm, int lowest, double gain, double pan = 0, double room = 0.15)
    {
        EachStep(chords, rhythm, (chord, stroke, step, held) =>
        {
            var late = 0.0;
            foreach (var note in chord.From(lowest))
            {
                Put(instrument(Chord.Hertz(note), held * _step * 0.9), TimeOf(step) + late, stroke == 'o' ? gain * 0.5 : gain, pan, room);
                // Fingers don't reach all strings at once.
                late += 0.009;
            }
        });
        return this;
    }

    /// <summary>The bass below the same chords: 1 for the root, 5 for the fifth, 8 for the octave.</summary>
    public Song Bass(string chords, string rhythm, double gain)
    {
        EachStep(chords, rhythm, (chord, which, step, held) =>
            Put(Instruments.Bass(Chord.Hertz(chord.Bass(which)), held * _step * 0.85), TimeOf(step), gain, 0, 0));
        return this;
    }

    /// <summary>Drums as "x.o.": x is a stroke, o a soft one; the pattern goes on to the end.</summary>
    public Song Beat(Func<Sound> drum, string pattern, double gain, double pan = 0, double room = 0.05, int fromBar = 0, int toBar = int.MaxValue)
    {
        var end = Math.Min(bars, toBar) * StepsPerBar;
        for (var step = fromBar * StepsPerBar; step < end; step++)
        {
            var stroke = pattern[step % pattern.Length];
            if (stroke != '.')
            {
                Put(drum(), TimeOf(step), stroke == 'x' ? gain : gain * 0.45, pan, room);
            }
        }
        return this;
    }

    /// <summary>Adds the room and evens out the loudness. What rings on after the end is already at the beginning.</summary>
    public (float[] Left, float[] Right) Finish()
    {
        AddRoom(_left, 0);
        AddRoom(_right, 23);
        Centre(_left);
        Centre(_right);
        var both = new float[_left.Length];
        for (var i = 0; i < both.Length; i++)
        {
            both[i] = (_left[i] + _right[i]) / 2;
        }
        var gain = Math.Pow(10, (Loudness.Music - Loudness.Measure(both, Sound.Rate)) / 20);
        foreach (var side in new[] { _left, _right })
        {
            for (var i = 0; i < side.Length; i++)
            {
                side[i] = (float)(Math.Tanh(side[i] * gain / 0.85) * 0.85);
            }
        }
        return (_left, _right);
    }

    private void Put(Sound sound, double time, double gain, double pan, double room)
    {
        var start = (int)(time * Sound.Rate);
        var (left, right) = ((float)(gain * Math.Min(1, 1 - pan)), (float)(gain * Math.Min(1, 1 + pan)));
        for (var i = 0; i < sound.Samples.Length; i++)
        {
            var at = (start + i) % _left.Length;
            _left[at] += sound.Samples[i] * left;
            _right[at] += sound.Samples[i] * right;
            _room[at] += sound.Samples[i] * (float)(gain * room);
        }
    }

    private void AddRoom(float[] side, int spread)
    {
        // Twice round, so that the room is already full of the end when the loop begins.
        var wet = new Reverb(1.4, spread).Run([.. _room, .. _room], 0);
        for (var i = 0; i < side.Length; i++)
        {
            side[i] += wet[side.Length + i];
        }
    }

    private static void Centre(float[] side)
    {
        var middle = side.Average();
        for (var i = 0; i < side.Length; i++)
        {
            side[i] -= middle;
        }
    }

    // Swing lets every second step come late.
    private double TimeOf(int step) => (step + (step % 2 == 1 ? swing : 0)) * _step;

    private void EachStep(string chords, string rhythm, Action<Chord, char, int, int> strike)
    {
        var names = chords.Split([' ', '|', '\n'], StringSplitOptions.RemoveEmptyEntries);
        for (var step = 0; step < bars * StepsPerBar; step++)
        {
            var place = step % rhythm.Length;
            if (rhythm[place] is '.' or '-')
            {
                continue;
            }
            var held = 1;
            while (place + held < rhythm.Length && rhythm[place + held] == '-')
            {
                held++;
            }
            var inBar = names[step / StepsPerBar % names.Length].Split(',');
            strike(Chord.Parse(inBar[step % StepsPerBar * inBar.Length / StepsPerBar]), rhythm[place], step, held);
        }
    }
}
