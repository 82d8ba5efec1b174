/*
 * Turns chord names, melodies and rhythm patterns written as text into Song objects. Each
 * composing method keeps its material in constants, wraps instruments with their gain, pan and
 * reverb in local functions, and hands these to Part, which runs them at once against its own
 * bars. The order of the Part calls is therefore the order of the music. This only queues notes;
 * samples are computed when Finish runs on the returned Song. Chords, Arpeggio and Bass follow the
 * chords of the part, but melodies given to Play don't, so the two must be kept in harmony by
 * hand.
 */
namespace Sounds;

/// <summary>
/// The music: four loops. Each has a catchy theme, parts that contrast with it, and drum fills that mark the end of a part. One-line constants such as
/// Street hold the chords of a part, longer ones such as Theme a melody.
/// </summary>
internal static class Songs
{
    /// <summary>
    /// Holds the methods and not their results, so nothing is composed until Make is called, and
    /// each call builds a new Song with its own list of notes.
    /// </summary>
    public static readonly (string Name, Func<Song> Make)[] All =
    [
        ("menu", Menu),
        ("battle", Battle),
        ("showdown", Showdown),
        ("home", Home),
    ];

    /// <summary>A sunny walk: a strummed guitar and a marimba.</summary>
    private static Song Menu()
    {
        // Part splits this at every single space and counts each entry as a bar, so a doubled
        // space would make the part longer. F,G shares bar 7: strokes that start on steps 0 to 3
        // use F (3 * 2 / 8 = 0), those on steps 4 to 7 use G (4 * 2 / 8 = 1).
        const string Walk = "C Am F G C Am F,G C", View = "F G Em Am F G C G";
        // Play drops blanks, line breaks and "|" alike and counts only the steps, so a step left
        // out makes every later note come one step early. Eight bars need 64 steps; more would
        // sound in the next part, and fewer leave silence, because Play doesn't repeat.
        const string Theme = """
            G5 . E5 G5 . E5 D5 C5 | A4 . C5 E5 . D5 C5 .  | A5 . F5 A5 . F5 E5 F5 | G5 . D5 . . . D5 E5
            G5 . E5 G5 . E5 D5 C5 | A4 . C5 E5 . A5 G5 E5 | F5 . E5 F5 . G5 A5 B5 | C6 . G5 . C5 . . .
            """;
        // Goes with the chords of View. The whistle of the second part has the same notes in the
        // first three bars, but with dashes, so that it sustains what the marimba strikes. A
        // change there has to be made in both.
        const string Hill = """
            A5 . . G5 . . F5 .    | B5 . . A5 . . G5 .    | G5 . . E5 . . B4 .    | C6 . B5 . A5 . E5 .
            A5 . C6 . A5 . F5 .   | B5 . D6 . B5 . G5 .   | C6 . G5 E5 . G5 . E5  | D5 . G5 . B5 . . .
            """;

        // Helpers that need notes return a player: Marimba(Theme) is evaluated before Part is
        // called, and its result runs inside Part. Those that take only a Song, such as Strum, are
        // players themselves and are passed by name.
        static Action<Song> Marimba(string notes, double gain = 0.5, int up = 0) => song => song.Play(Instruments.Marimba, notes, gain, 0.12, 0.25, up: up);
        // A negative pan keeps the left at full gain and lowers the right, here to 0.24 * 0.8 =
        // 0.192. The marimba leans the other way, which keeps the two apart when they play
        // together.
        static Action<Song> Whistle(string notes, double gain = 0.24) => song => song.Play(Instruments.Whistle, notes, gain, -0.2, 0.4);
        static Action<Song> Bell(string notes) => song => song.Play(Instruments.Bell, notes, 0.16, 0.4, 0.5);
        // Strokes fall on steps 0, 3, 4 and 6. The dashes hold all but the one on step 3 for two
        // steps, and the o halves the gain on step 4 to 0.325.
        static void Strum(Song song) => song.Chords(Instruments.Guitar, "x-.xo-x-", 55, 0.65, -0.3);
        // The wood block's pattern has 16 steps and so spans two bars: one stroke in the first,
        // two at the end of the second. It needs a lambda because Beat wants a function without
        // parameters.
        static void Rhythm(Song song) => song
            .Bass("1--.5-.1", 0.55)
            .Beat(Instruments.Kick, "x...x...", 0.68)
            .Beat(Instruments.Shaker, "oxoxoxox", 0.29, 0.35)
            .Beat(() => Instruments.WoodBlock(1050), "......x.......xx", 0.3, 0.3, 0.2);
        static void Claps(Song song) => song.Beat(Instruments.Clap, "..x...x.", 1.2, -0.1, 0.2);
        // Beat starts in bar 7, the last of eight, and goes on to the end of the part. In a
        // shorter part the fill would be silent, and in a longer one it would repeat in each
        // further bar. It is added to the other drums and doesn't replace them.
        static void Fill(Song song) => song
            .Beat(() => Instruments.Tom(200), "....x.x.", 0.4, -0.2, fromBar: 7)
            .Beat(() => Instruments.Tom(150), ".......x", 0.45, 0.2, fromBar: 7);

        // A step lasts 30 / 112 = 0.268 s, and odd steps come 0.16 of that, about 0.043 s, late.
        // Seven parts of eight bars make 448 steps, or 120 s. The last part ends on G, which leads
        // back to the C at the beginning of the loop.
        return new Song(112, 0.16)
            .Part(Walk, Strum, Rhythm, Marimba(Theme), Bell("C6 . . . . . . . | . . . . . . . . | . . . . . . . . | . . . . D6 . G6 ."))
            .Part(View, Strum, Rhythm, Claps, Fill, Marimba(Hill), Whistle("""
                A5 - - G5 - - F5 - | B5 - - A5 - - G5 - | G5 - - E5 - - B4 - | C6 - B5 - A5 - - -
                """))
            // The whistle has the theme, and the marimba answers.
            .Part(Walk, Strum, Rhythm, Claps, Whistle(Theme, 0.3), Marimba("""
                . . . . . . . .       | . . . . . . E5 G5     | . . . . . . . .       | . . . B4 D5 G5 . .
                . . . . . . . .       | . . . . . . . .       | . . . . . . . .       | . . . E5 . G5 C6 .
                """))
            // A quiet part: until the fill at its end, the shaker is the only drum.
            .Part("Am Em F C Dm Am Gm C7", Fill, song => song
                .Play(Instruments.ElectricPiano, """
                    C5 - - D5 E5 - - -    | G5 - - E5 B4 - - -    | A4 - - B4 C5 - F5 -   | E5 - - - - - . .
                    F5 - - E5 D5 - A4 -   | C5 - - D5 E5 - - -    | Bb4 - - C5 D5 - F5 -  | E5 - - - - - . .
                    """, 0.42, 0.1, 0.3)
                .Arpeggio(Instruments.Guitar, "1.2.3.2.", 52, 0.8, -0.3)
                .Bass("1---5---", 0.5)
                .Beat(Instruments.Shaker, "o.x.o.xo", 0.29, 0.35))
            // The theme a fourth higher, with a second voice below.
            .Part("F Dm Bb C F Dm Bb,C F", Strum, Rhythm, Claps, Fill, Marimba(Theme, 0.42, up: 5), Whistle("""
                A4 - - - C5 - - -     | D5 - - - A4 - - -     | Bb4 - - - D5 - - -    | C5 - - - E5 - - -
                A4 - - - C5 - - -     | D5 - - - F5 - - -     | D5 - - - E5 - - -     | F5 - - - - - . .
                """, 0.2))
            .Part(View, Strum, Rhythm, Claps, Marimba(Hill), Bell("""
                . . . . . . . .       | . . . . . . D6 .      | . . . . . . . .       | . . . . . . E6 .
                . . . . . . . .       | . . . . . . G6 .      | . . . . . . . .       | . . . . D6 . G6 .
                """))
            // Whistle and marimba alternate, and play together at the end.
            .Part("Am F C G F Em Dm G", Strum, Rhythm, Fill, Whistle("""
                E5 - A5 - C6 - B5 A5  | A5 - - - . . . .      | E5 - G5 - C6 - B5 C6  | B5 - - - . . . .
                A5 - - - F5 - - -     | G5 - - - E5 - - -     | F5 - - - D5 - E5 F5   | G5 - - - - - . .
                """), Marimba("""
                . . . . . . . .       | . . . . F5 A5 C6 A5   | . . . . . . . .       | . . . . D5 G5 B5 G5
                C5 . F5 . A4 . C5 .   | B4 . E5 . G4 . B4 .   | A4 . D5 . F4 . A4 .   | B4 . D5 . G5 . . .
                """));
    }

    /// <summary>A chase around the stage: quick bass, brass and no rest for the drums.</summary>
    private static Song Battle()
    {
        // Street and Alley end on E, and the melodies above them have its G# in bar 8. Alley is
        // also the last part, so the loop returns from E to Am.
        const string Street = "Am Am F G Am Am F E", Roofs = "Dm G C F Dm E Am Am", Alley = "F G Am Am F G Am E";
        // The seventh part plays this with up: 5 over Street written out five semitones higher (Am
        // becomes Dm, F becomes Bb, E becomes A). Because up moves only the melody, a change to
        // Street has to be carried over to those chords.
        const string Theme = """
            A4 . C5 . E5 . D5 C5    | D5 . E5 . . . . .       | F5 . E5 D5 . C5 . A4    | B4 . D5 . G5 . . .
            A4 . C5 . E5 . D5 C5    | D5 . E5 . A5 . G5 E5    | F5 . A5 . F5 . D5 .     | E5 . G#5 . B5 . . .
            """;
        const string Leaps = """
            D5 D5 . F5 . A5 . F5    | G5 . F5 D5 . B4 . .     | E5 E5 . G5 . C6 . G5    | A5 . G5 F5 . C5 . .
            D5 D5 . F5 . A5 . D6    | B5 . G#5 . E5 . D5 .    | C5 . E5 . A5 . E5 .     | A5 . A4 . A5 . . .
            """;
        // Each dash holds the note before it for one more step: C5 - - - lasts 4 * 0.214 * 0.95 =
        // 0.81 s. A dash after a dot would only be another rest.
        const string Hope = """
            C5 - - - A4 - - -       | D5 - - - B4 - - -       | E5 - - - C5 - D5 E5     | A4 - - - - - . .
            F5 - - - A5 - - -       | G5 - - - B5 - - -       | C6 - B5 - A5 - G5 -     | G#5 - - - E5 . . .
            """;
        // Played through Play and not through Song.Bass, so it doesn't follow the chords: its last
        // four bars spell out F, G, Am and E themselves. The guitar plays the same text 24
        // semitones, two octaves, higher.
        const string Creep = """
            A1 . A1 C2 . D2 . E2    | . E2 D2 . C2 . G1 .     | A1 . A1 C2 . D2 . E2    | A2 . G2 . E2 D2 C2 G1
            F1 . F1 A1 . C2 . F2    | G1 . G1 B1 . D2 . G2    | A1 . A1 C2 . D2 . E2    | E1 . E1 G#1 . B1 . E2
            """;

        static Action<Song> Brass(string notes, double gain = 0.3, int up = 0) => song => song.Play(Instruments.Brass, notes, gain, -0.12, 0.2, up: up);
        static Action<Song> Marimba(string notes) => song => song.Play(Instruments.Marimba, notes, 0.35, 0.15, 0.2);
        static Action<Song> Whistle(string notes, double gain) => song => song.Play(Instruments.Whistle, notes, gain, 0.2, 0.4);
        // There is a digit for every step, so eight notes a bar without a rest. Digits count the
        // notes of the chord: if it has three, 4 gives 3 / 3 = 1 octave and remainder 0, the
        // lowest note an octave up.
        static void MarimbaArpeggio(Song song) => song.Arpeggio(Instruments.Marimba, "12324323", 65, 0.22, 0.25, 0.25);
        // On step 7 both hats sound: the open one at 0.23 and the closed one, softly, at 0.39 *
        // 0.45 = 0.18.
        static void Drums(Song song) => song
            .Beat(Instruments.Kick, "x..xx...", 0.8)
            .Beat(Instruments.Snare, "..x...x.", 0.95, 0.05, 0.12)
            .Beat(() => Instruments.Hat(open: false), "xoxoxoxo", 0.39, 0.3)
            .Beat(() => Instruments.Hat(open: true), ".......x", 0.23, 0.3);
        // Over two bars these fall on steps 3, 5 and 11, between the main snare strokes on 2, 6,
        // 10 and 14. As each is an o, the real gain is 0.7 * 0.45 = 0.315.
        static void GhostNotes(Song song) => song.Beat(Instruments.Snare, "...o.o.....o....", 0.7, 0.05, 0.12);
        static void Strum(Song song) => song.Chords(Instruments.Guitar, "..x...xo", 57, 0.64, 0.35);
        // Here the digits name intervals, unlike in Arpeggio: 5 is the fifth of the chord, not its
        // fifth note. A digit followed by a dot lasts 0.85 of a step.
        static Action<Song> Bass(string rhythm) => song => song.Bass(rhythm, 0.55);
        static void Blocks(Song song) => song.Beat(() => Instruments.WoodBlock(880), "x.....x...x.x...", 0.32, -0.4, 0.2);
        // Padding to 64 steps, the length of eight bars, gives a single crash at the beginning of
        // the part. With a shorter pattern it would return within the part.
        static void Crash(Song song) => song.Beat(Instruments.Crash, "x".PadRight(64, '.'), 0.2, 0.2);
        // The snare leaves out step 6, where the snare of Drums already has a stroke. The toms
        // alternate from left to right on steps 4 to 7.
        static void Fill(Song song) => song
            .Beat(Instruments.Snare, "....oo.x", 0.8, 0.05, 0.12, fromBar: 7)
            .Beat(() => Instruments.Tom(170), "....x.x.", 0.55, -0.25, fromBar: 7)
            .Beat(() => Instruments.Tom(115), ".....x.x", 0.6, 0.25, fromBar: 7);

        // Without a second argument the swing is 0, so all steps are evenly spaced. Nine parts of
        // eight bars, at 30 / 140 = 0.214 s a step, last about 123 s.
        return new Song(140)
            .Part(Street, Drums, Strum, Bass("1.8.1.81"), Brass(Theme))
            .Part(Street, Drums, GhostNotes, Strum, Bass("1.8.5.83"), Blocks, Fill, Brass(Theme), Marimba("""
                . . . . . . . .         | . . . . A5 C6 E6 C6     | . . . . . . . .         | . . . . . B5 D6 B5
                . . . . . . . .         | . . . . . . . .         | . . . . . . . .         | . . . . . G#5 B5 E6
                """))
            .Part(Roofs, Drums, Strum, Bass("1.3.5.8."), Blocks, Marimba(Leaps))
            .Part(Alley, Drums, Strum, Bass("1.8.1.81"), Blocks, MarimbaArpeggio, Fill, Brass(Hope, 0.26))
            // A quieter part: bass and guitar play the same notes, and a marimba joins them halfway.
            .Part("Am Am Am Am F G Am E", Blocks, Fill, song => song
                .Play(Instruments.Bass, Creep, 0.62, reverb: 0)
                .Play(Instruments.Guitar, Creep, 0.9, -0.25, 0.2, up: 24)
                .Play(Instruments.Marimba, """
                    A4 . . A4 . . C5 .      | B4 . . B4 . . D5 .      | C5 . . C5 . . E5 .      | B4 . D5 . E5 . G#5 .
                    """, 0.42, 0.15, 0.3, fromBar: 4)
                .Beat(Instruments.Kick, "x...x...", 0.8)
                .Beat(() => Instruments.Hat(open: false), "x.xoxoxo", 0.39, 0.3))
            // The whistle in the major key.
            .Part("C G Am F C G F A", Fill, Whistle("""
                E5 - - - G5 - - E5      | D5 - - - B4 - D5 -      | C5 - D5 - E5 - A5 -     | A5 - F5 - C5 - . .
                E5 - - - G5 - - C6      | B5 - - A5 G5 - D5 -     | F5 - A5 - C6 - A5 -     | A5 - - - C#6 - . .
                """, 0.27), song => song
                .Arpeggio(Instruments.Guitar, "1.2.3.2.", 55, 0.64, 0.35)
                .Bass("1--.5-8.", 0.55)
                .Beat(Instruments.Kick, "x...x...", 0.7)
                .Beat(Instruments.Snare, "......x.", 0.6, 0.05, 0.12)
                .Beat(Instruments.Shaker, "xoxoxoxo", 0.3, 0.3))
            // The theme a fourth higher, with a second voice below.
            .Part("Dm Dm Bb C Dm Dm Bb A", Drums, GhostNotes, Strum, Bass("1.8.1.81"), Crash, Brass(Theme, 0.25, up: 5), Brass("""
                D4 - - - - - - -        | F4 - - - - - - -        | F4 - - - D4 - - -       | E4 - - - G4 - - -
                A4 - - - F4 - - -       | D4 - - - F4 - - -       | D4 - - - F4 - - -       | E4 - - - C#4 - - -
                """, 0.2))
            .Part(Roofs, Drums, GhostNotes, Strum, Bass("1.3.5.8."), Blocks, Fill, Marimba(Leaps), Brass("""
                . . . . . . . .         | . . . . . . G4+B4 G4+B4 | . . . . . . . .         | . . . . . . A4+C5 A4+C5
                . . . . . . . .         | . . . . . . . .         | . . . . . . . .         | . . . . . . A4+C5 .
                """, 0.2))
            .Part(Alley, Drums, GhostNotes, Strum, Bass("1.8.5.83"), Blocks, MarimbaArpeggio, Crash, Fill, Brass(Hope, 0.23), Whistle("""
                A5 - - - F5 - - -       | B5 - - - G5 - - -       | C6 - - - A5 - B5 C6     | E5 - - - A5 - . .
                C6 - - - - - . .        | D6 - - - - - . .        | E6 - D6 - C6 - B5 -     | B5 - - - G#5 - . .
                """, 0.14));
    }

    /// <summary>The other music for battles, in the style of a western.</summary>
    private static Song Showdown()
    {
        const string Street = "Dm Dm Gm A Dm Dm Bb A", Saloon = "F C Gm Dm Bb Gm A A";
        // The sixth part plays this with up: -7, over Street written out seven semitones lower (Dm
        // becomes Gm, A becomes D). Both have to be changed together.
        const string Theme = """
            D5 . F5 . A5 . G5 F5  | E5 . F5 . D5 - . .    | G5 . Bb5 . A5 . G5 .  | A5 - . G5 F5 . E5 .
            D5 . F5 . A5 . D6 .   | C6 . A5 . F5 . D5 .   | Bb5 . A5 . G5 . F5 .  | E5 . C#5 . E5 . A4 .
            """;
        // All notes but the last fall on odd steps, which the swing delays by 0.22 * 0.227 = 0.05
        // s.
        const string Dance = """
            . C5 . F5 . A5 . F5   | . C5 . E5 . G5 . E5   | . D5 . G5 . Bb5 . G5  | . D5 . F5 . A5 . F5
            . D5 . F5 . Bb5 . F5  | . D5 . G5 . Bb5 . G5  | . C#5 . E5 . A5 . E5  | . E5 . A5 . C#6 E5 .
            """;
        // All notes begin on even steps, which the swing leaves alone, so they interlock with
        // those of Dance, played in the same parts.
        const string Singer = """
            A4 - - - C5 - A4 -    | G4 - - - E4 - - -     | Bb4 - - - D5 - Bb4 -  | A4 - - - F4 - - -
            D5 - - - C5 - Bb4 -   | A4 - G4 - F4 - - -    | E4 - F4 - E4 - C#4 -  | A4 - - - . . . .
            """;

        static Action<Song> Whistle(string notes, double gain = 0.27) => song => song.Play(Instruments.Whistle, notes, gain, -0.1, 0.4);
        static Action<Song> Brass(string notes, double gain = 0.3, int up = 0) => song => song.Play(Instruments.Brass, notes, gain, -0.15, 0.25, up: up);
        static Action<Song> Marimba(string notes) => song => song.Play(Instruments.Marimba, notes, 0.28, 0.25, 0.25);
        // Strums only on odd steps, between the bass notes on 0, 4 and 6, and so always with the
        // delay of the swing.
        static void Strum(Song song) => song.Chords(Instruments.Guitar, ".x.x.x.x", 55, 0.66, 0.3);
        // Takes the place of Strum in the parts that use it: single notes of the chord on every
        // step instead of whole chords.
        static void Banjo(Song song) => song.Arpeggio(Instruments.Guitar, "13241323", 55, 0.7, 0.3);
        static void Clock(Song song) => song.Beat(() => Instruments.WoodBlock(990), "x..x..x.", 0.3, -0.35, 0.2);
        static Action<Song> Bass(string rhythm) => song => song.Bass(rhythm, 0.6);
        static void Drums(Song song) => song
            .Beat(Instruments.Kick, "x...x...", 0.8)
            .Beat(Instruments.Snare, "..o...x.", 0.7, 0.05, 0.15)
            .Beat(Instruments.Shaker, "xoxoxoxo", 0.3, 0.35);
        // Doubles the loud snare stroke of Drums on step 6.
        static void Claps(Song song) => song.Beat(Instruments.Clap, "......x.", 1.1, -0.1, 0.25);
        // The snare plays three soft strokes at 0.315 and a full one at 0.7 on step 7, which leads
        // into the next part. Drums goes on below it.
        static void Fill(Song song) => song
            .Beat(Instruments.Snare, "....ooox", 0.7, 0.05, 0.15, fromBar: 7)
            .Beat(() => Instruments.Tom(120), "....x..x", 0.6, 0.2, fromBar: 7);

        // Eight parts of eight bars, at 30 / 132 = 0.227 s a step, last about 116 s. The A at the
        // end leads back to the Dm of the first part.
        return new Song(132, 0.22)
            .Part(Street, Strum, Bass("1...5..."), Drums, Clock, Whistle(Theme))
            .Part(Saloon, Strum, Bass("1...5.3."), Drums, Clock, Claps, Fill, Brass(Singer), Marimba(Dance))
            .Part(Street, Banjo, Bass("1...5..5"), Drums, Clock, Whistle(Theme), Brass("""
                F4 - - - - - - -      | A4 - - - F4 - - -     | G4 - - - D4 - - -     | E4 - - - C#4 - - -
                D4 - - - F4 - - -     | A4 - - - F4 - - -     | D4 - - - F4 - - -     | E4 - - - C#4 - . .
                """, 0.2))
            // A tense part with slow chords and a bell.
            .Part("Dm Dm Bb A Dm Dm Gm A", Clock, Fill, Bass("1.3.5.3."), song => song
                .Chords(Instruments.Guitar, "x---o---", 50, 0.9, 0.3, 0.3)
                .Beat(Instruments.Kick, "x...o...", 0.8)
                .Beat(Instruments.Shaker, "xoxoxoxo", 0.3, 0.35)
                .Play(Instruments.Bell, "D5 . . . . . . . | . . . . . . . . | D5 . . . . . . . | C#5 . . . . . . .", 0.35, 0.3, 0.5)
                .Play(Instruments.Marimba, """
                    D5 . . A4 . . G4 F4   | F4 . . E4 . . D4 .    | G4 . . Bb4 . . A4 G4  | A4 . . C#5 . . E5 .
                    """, 0.5, 0.2, 0.3, fromBar: 4))
            // The piano of the saloon.
            .Part("F C Dm Bb F C Gm A", Banjo, Bass("1...5..."), Drums, Fill, song => song.Play(Instruments.ElectricPiano, """
                A4 - - C5 F5 - - -    | E5 - - D5 C5 - - -    | D5 - - E5 F5 - A5 -   | F5 - - D5 Bb4 - . .
                A4 - - C5 F5 - - -    | G5 - - F5 E5 - C5 -   | D5 - - C5 Bb4 - D5 -  | C#5 - - - E5 - . .
                """, 0.38, -0.1, 0.3))
            .Part("Gm Gm Cm D Gm Gm Eb D", Strum, Bass("1.3.5.8."), Drums, Clock, Claps, Brass(Theme, 0.27, up: -7), Whistle("""
                D6 - - - Bb5 - - -    | D6 - - - - - . .      | Eb6 - - - C6 - - -    | A5 - - - - - . .
                Bb5 - - - D6 - - -    | D6 - - - Bb5 - - -    | G5 - - - Bb5 - - -    | A5 - - - F#5 - . .
                """, 0.18))
            // Whistle and brass alternate, and play together at the end.
            .Part("Gm Dm Gm Dm Bb F Gm A", Strum, Bass("1...5.3."), Drums, Clock, Fill, Whistle("""
                G5 . Bb5 . D6 - . .   | . . . . . . . .       | G5 . Bb5 . D6 . C6 Bb5 | . . . . . . . .
                F5 . Bb5 . D6 - . .   | . . . . . . . .       | Bb5 - A5 - G5 - . .   | A5 - - - - - . .
                """), Brass("""
                . . . . . . . .       | A4 . D5 . F5 - . .    | . . . . . . . .       | A4 . D5 . F5 . E5 D5
                . . . . . . . .       | A4 . C5 . F5 - . .    | D5 - C5 - Bb4 - . .   | C#5 - - - - - . .
                """))
            .Part(Saloon, Strum, Bass("1...5.3."), Drums, Clock, Claps, Fill, Brass(Singer), Marimba(Dance), Whistle("""
                F5 - - - - - - -      | E5 - - - G5 - - -     | D5 - - - G5 - - -     | F5 - - - A5 - - -
                F5 - - - - - - -      | D5 - - - - - . .      | A5 - - - E5 - - -     | C#5 - E5 - A5 - . .
                """, 0.15));
    }

    /// <summary>An evening at home: soft keys and a slow whistle.</summary>
    private static Song Home()
    {
        // Both end on C7, which leads to Fmaj7. That also closes the loop, as the last part uses
        // Window and the first one Sofa.
        const string Sofa = "Fmaj7 Dm7 Gm7 C7 Am7 Dm7 Gm7 C7", Window = "Bbmaj7 C7 Am7 Dm7 Gm7 C7 Fmaj7 C7";
        const string Theme = """
            . . A4 C5 - E5 - D5   | C5 - - A4 - - . .     | . . Bb4 D5 - F5 - E5  | D5 - - C5 - - . .
            . . C5 E5 - G5 - F5   | E5 - D5 - A4 - . .    | Bb4 - D5 - F5 - E5 D5 | E5 - - - - . . .
            """;
        const string Rain = """
            . . D5 F5 . A5 . G5   | G5 . . E5 . . C5 .    | . . E5 G5 . C6 . G5   | A5 . . F5 . . D5 .
            G5 . F5 . D5 . Bb4 .  | C5 . D5 . E5 . G5 .   | A5 . . . F5 . C5 .    | . . E5 . G5 . . .
            """;

        // The whistle sounds an octave above what is written, in its own lines too, unless up is
        // given. Hence up: 5 in the fifth part means 12 - 7, a fifth lower than usual, and its
        // chords are Sofa moved down by the same seven semitones.
        static Action<Song> Whistle(string notes, double gain = 0.19, int up = 12) => song => song.Play(Instruments.Whistle, notes, gain, -0.08, 0.4, up: up);
        // Has no transposition, so it plays Theme an octave below the whistle.
        static Action<Song> Marimba(string notes) => song => song.Play(Instruments.Marimba, notes, 0.29, 0.15, 0.35);
        // Strokes on steps 0, 3 and 6 are held for 3, 3 and 2 steps. The swing moves the second to
        // 3.28, and with a length of 3 * 0.9 = 2.7 its first note ends at 5.98, just before the
        // third.
        static void Keys(Song song) => song.Chords(Instruments.ElectricPiano, "x--x--o-", 53, 0.15, -0.22, 0.2);
        static void Strum(Song song) => song.Chords(Instruments.Guitar, "....x..o", 60, 0.31, 0.35, 0.25);
        // The second kick is on step 5, an odd one, so it comes late with the swing, while bass
        // and wood block stay on even steps.
        static void Rhythm(Song song) => song
            .Bass("1--.5.1.", 0.45)
            .Beat(Instruments.Kick, "x....x..", 0.45)
            .Beat(() => Instruments.WoodBlock(1400), "..x...x.", 0.24, 0.2, 0.3)
            .Beat(Instruments.Shaker, "xoxoxoxo", 0.25, -0.3);
        // The toms alternate on steps 4 to 7 and grow louder: two soft strokes at 0.3 * 0.45 =
        // 0.135, then two at 0.3.
        static void Fill(Song song) => song
            .Beat(() => Instruments.Tom(180), "....o.x.", 0.3, -0.2, 0.2, fromBar: 7)
            .Beat(() => Instruments.Tom(130), ".....o.x", 0.3, 0.2, 0.2, fromBar: 7);

        // The slowest tempo and the strongest swing of the four: a step lasts 30 / 92 = 0.326 s,
        // and odd ones come 0.28 * 0.326 = 0.09 s late. Six parts of eight bars last about 125 s.
        return new Song(92, 0.28)
            .Part(Sofa, Keys, Strum, Rhythm, Whistle(Theme), song => song
                .Play(Instruments.Bell, ". . . . . . C6 E6", 0.13, 0.4, 0.6, fromBar: 7))
            .Part(Window, Keys, Strum, Rhythm, Marimba(Rain))
            // The marimba has the theme, and the whistle answers.
            .Part(Sofa, Keys, Strum, Rhythm, Fill, Marimba(Theme), Whistle("""
                . . . . . . . .       | . . . . . . C5 D5     | F5 - - - . . . .      | . . . . . . Bb4 C5
                E5 - - - . . . .      | . . . . . . . .       | . . . . . . . .       | . . G4 Bb4 C5 - . .
                """))
            // A quiet part: hardly more than a guitar.
            .Part("Dm7 Am7 Bbmaj7 Fmaj7 Gm7 Dm7 Bbmaj7 C7", Fill, song => song
                .Chords(Instruments.ElectricPiano, "x-------", 53, 0.1, -0.22, 0.2)
                .Play(Instruments.Guitar, """
                    D5 - - C5 A4 - - -    | C5 - - D5 E5 - - -    | F5 - - D5 Bb4 - - -   | C5 - - - - - . .
                    Bb4 - - C5 D5 - F5 -  | A5 - - F5 D5 - - -    | D5 - - E5 F5 - A5 -   | G5 - - E5 C5 - . .
                    """, 2.2, 0.2, 0.35)
                .Bass("1---5-3-", 0.45)
                .Beat(Instruments.Shaker, "..x...xo", 0.25, -0.3))
            // The whistle's theme a fifth lower, over broken chords.
            .Part("Bbmaj7 Gm7 Cm7 F7 Dm7 Gm7 Cm7 F7", Keys, Strum, Rhythm, Whistle(Theme, 0.16, up: 5), song => song
                .Arpeggio(Instruments.Marimba, "1.3.2.4.", 58, 0.2, 0.15, 0.35))
            .Part(Window, Keys, Strum, Rhythm, Fill, Marimba(Rain), Whistle("""
                D5 - - - - - - -      | E5 - - - - - - -      | C5 - - - E5 - - -     | F5 - - - - - . .
                D5 - - - - - - -      | E5 - - - C5 - - -     | A4 - - - C5 - - -     | Bb4 - - - - - . .
                """, 0.1));
    }
}
