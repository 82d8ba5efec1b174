namespace Sounds;

/// <summary>The music: four loops.</summary>
internal static class Songs
{
    public static readonly (string Name, Func<Song> Make)[] All =
    [
        ("menu", Menu),
        ("battle", Battle),
        ("showdown", Showdown),
        ("home", Home),
    ];

    /// <summary>A sunny walk: strummed strings and a marimba.</summary>
    private static Song Menu()
    {
        const string Chords = "C Am F G C Am F,G C F G Em Am F G C G";
        return new Song(112, 16, 0.16)
            .Play(Instruments.Marimba, """
                G5 . E5 G5 . E5 D5 C5 | A4 . C5 E5 . D5 C5 .  | A5 . F5 A5 . F5 E5 F5 | G5 . D5 . . . D5 E5
                G5 . E5 G5 . E5 D5 C5 | A4 . C5 E5 . A5 G5 E5 | F5 . E5 F5 . G5 A5 B5 | C6 . G5 . C5 . . .
                A5 . . G5 . . F5 .    | B5 . . A5 . . G5 .    | G5 . . E5 . . B4 .    | C6 . B5 . A5 . E5 .
                A5 . C6 . A5 . F5 .   | B5 . D6 . B5 . G5 .   | C6 . G5 E5 . G5 . E5  | D5 . G5 . B5 . . .
                """, 0.5, 0.12, 0.25)
            .Play(Instruments.Whistle, """
                A5 - - G5 - - F5 - | B5 - - A5 - - G5 - | G5 - - E5 - - B4 - | C6 - B5 - A5 - - -
                """, 0.24, -0.2, 0.4, fromBar: 8)
            .Play(Instruments.Bell, "C6 . . . . . . . | . . . . . . . . | . . . . . . . . | . . . . D6 . G6 .", 0.16, 0.4, 0.5, fromBar: 0)
            .Chords(Instruments.Strings, Chords, "x-.xo-x-", 55, 0.65, -0.3)
            .Bass(Chords, "1--.5-.1", 0.55)
            .Beat(Instruments.Kick, "x...x...", 0.68)
            .Beat(Instruments.Shaker, "oxoxoxox", 0.29, 0.35)
            .Beat(Instruments.Clap, "..x...x.", 1.2, -0.1, 0.2, fromBar: 8)
            .Beat(() => Instruments.Block(1050), "......x.......xx", 0.3, 0.3, 0.2);
    }

    /// <summary>A chase around the stage: quick bass, brass and no rest for the drums.</summary>
    private static Song Battle()
    {
        const string Chords = "Am Am F G Am Am F E Dm G C F Dm E Am Am F G Am Am F G Am E";
        return new Song(140, 24)
            .Play(Instruments.Brass, """
                A4 . C5 . E5 . D5 C5   | D5 . E5 . . . . .    | F5 . E5 D5 . C5 . A4 | B4 . D5 . G5 . . .
                A4 . C5 . E5 . D5 C5   | D5 . E5 . A5 . G5 E5 | F5 . A5 . F5 . D5 .  | E5 . G#5 . B5 . . .
                """, 0.3, -0.12, 0.2)
            .Play(Instruments.Marimba, """
                D5 D5 . F5 . A5 . F5   | G5 . F5 D5 . B4 . .  | E5 E5 . G5 . C6 . G5 | A5 . G5 F5 . C5 . .
                D5 D5 . F5 . A5 . D6   | B5 . G#5 . E5 . D5 . | C5 . E5 . A5 . E5 .  | A5 . A4 . A5 . . .
                """, 0.35, 0.15, 0.2, fromBar: 8)
            .Play(Instruments.Brass, """
                C5 - - - A4 - - -      | D5 - - - B4 - - -    | E5 - - - C5 - D5 E5  | A4 - - - - - . .
                F5 - - - A5 - - -      | G5 - - - B5 - - -    | C6 - B5 - A5 - G5 -  | G#5 - - - E5 . . .
                """, 0.26, -0.12, 0.3, fromBar: 16)
            .Play(Instruments.Marimba, """
                F4 A4 C5 A4 F5 C5 A4 C5 | G4 B4 D5 B4 G5 D5 B4 D5 | A4 C5 E5 C5 A5 E5 C5 E5 | A4 C5 E5 C5 A5 E5 C5 E5
                F4 A4 C5 A4 F5 C5 A4 C5 | G4 B4 D5 B4 G5 D5 B4 D5 | A4 C5 E5 C5 A5 E5 C5 E5 | E4 G#4 B4 G#4 E5 B4 G#4 B4
                """, 0.22, 0.25, 0.25, fromBar: 16)
            .Chords(Instruments.Strings, Chords, "..x...xo", 57, 0.64, 0.35)
            .Bass(Chords, "1.8.1.81", 0.55)
            .Beat(Instruments.Kick, "x..xx...", 0.8)
            .Beat(Instruments.Snare, "..x...x.", 0.95, 0.05, 0.12)
            .Beat(() => Instruments.Hat(false), "xoxoxoxo", 0.39, 0.3)
            .Beat(() => Instruments.Hat(true), ".......x", 0.23, 0.3)
            .Beat(() => Instruments.Block(880), "x.....x...x.x...", 0.32, -0.4, 0.2, fromBar: 8);
    }

    /// <summary>The other battle: two outlaws in front of a saloon, and the band plays on.</summary>
    private static Song Showdown()
    {
        const string Chords = "Dm Dm Gm A Dm Dm Bb A F C Gm Dm Bb Gm A A";
        return new Song(132, 16, 0.22)
            .Play(Instruments.Whistle, """
                D5 . F5 . A5 . G5 F5  | E5 . F5 . D5 - . .   | G5 . Bb5 . A5 . G5 .  | A5 - . G5 F5 . E5 .
                D5 . F5 . A5 . D6 .   | C6 . A5 . F5 . D5 .  | Bb5 . A5 . G5 . F5 .  | E5 . C#5 . E5 . A4 .
                """, 0.27, -0.1, 0.4)
            .Play(Instruments.Brass, """
                A4 - - - C5 - A4 -    | G4 - - - E4 - - -    | Bb4 - - - D5 - Bb4 -  | A4 - - - F4 - - -
                D5 - - - C5 - Bb4 -   | A4 - G4 - F4 - - -   | E4 - F4 - E4 - C#4 -  | A4 - - - . . . .
                """, 0.3, -0.15, 0.25, fromBar: 8)
            .Play(Instruments.Marimba, """
                . C5 . F5 . A5 . F5   | . C5 . E5 . G5 . E5  | . D5 . G5 . Bb5 . G5  | . D5 . F5 . A5 . F5
                . D5 . F5 . Bb5 . F5  | . D5 . G5 . Bb5 . G5 | . C#5 . E5 . A5 . E5  | . E5 . A5 . C#6 E5 .
                """, 0.28, 0.25, 0.25, fromBar: 8)
            .Chords(Instruments.Strings, Chords, ".x.x.x.x", 55, 0.66, 0.3)
            .Bass(Chords, "1...5...", 0.6)
            .Beat(Instruments.Kick, "x...x...", 0.8)
            .Beat(Instruments.Snare, "..o...x.", 0.7, 0.05, 0.15)
            .Beat(Instruments.Shaker, "xoxoxoxo", 0.3, 0.35)
            .Beat(Instruments.Clap, "......x.", 1.1, -0.1, 0.25, fromBar: 8)
            .Beat(() => Instruments.Block(990), "x..x..x.", 0.3, -0.35, 0.2);
    }

    /// <summary>An evening at home: soft keys, a whistle and time.</summary>
    private static Song Home()
    {
        const string Chords = "Fmaj7 Dm7 Gm7 C7 Am7 Dm7 Gm7 C7 Bbmaj7 C7 Am7 Dm7 Gm7 C7 Fmaj7 C7";
        return new Song(92, 16, 0.28)
            .Play((hertz, seconds) => Instruments.Whistle(hertz * 2, seconds), """
                . . A4 C5 - E5 - D5  | C5 - - A4 - - . .    | . . Bb4 D5 - F5 - E5 | D5 - - C5 - - . .
                . . C5 E5 - G5 - F5  | E5 - D5 - A4 - . .   | Bb4 - D5 - F5 - E5 D5 | E5 - - - - . . .
                """, 0.19, -0.08, 0.4)
            .Play(Instruments.Marimba, """
                . . D5 F5 . A5 . G5  | G5 . . E5 . . C5 .   | . . E5 G5 . C6 . G5  | A5 . . F5 . . D5 .
                G5 . F5 . D5 . Bb4 . | C5 . D5 . E5 . G5 .  | A5 . . . F5 . C5 .   | . . E5 . G5 . . .
                """, 0.29, 0.15, 0.35, fromBar: 8)
            .Chords(Instruments.Keys, Chords, "x--x--o-", 53, 0.15, -0.22, 0.2)
            .Chords(Instruments.Strings, Chords, "....x..o", 60, 0.31, 0.35, 0.25)
            .Bass(Chords, "1--.5.1.", 0.45)
            .Beat(Instruments.Kick, "x....x..", 0.45)
            .Beat(() => Instruments.Block(1400), "..x...x.", 0.24, 0.2, 0.3)
            .Beat(Instruments.Shaker, "xoxoxoxo", 0.25, -0.3)
            .Play(Instruments.Bell, ". . . . . . C6 E6 | . . . . . . . .", 0.13, 0.4, 0.6, fromBar: 7);
    }
}
