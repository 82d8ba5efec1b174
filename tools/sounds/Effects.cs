/*
 * Builds the sound effects of the game from tones, filtered noise and notes of Instruments. The
 * table pairs a name with a function, and Program runs that function only for the names it was
 * asked to make. It then trims and fades the result, unless the name ends in "_loop", and brings
 * it to the level that Loudness gives for the name. So the strengths within a recipe only balance
 * its layers against one another. A filter, decay or saturation acts on what the chain holds so
 * far; what is added later stays untouched by it, so the order of calls shapes the sound.
 */
using static System.Math;

namespace Sounds;

/// <summary>
/// The sounds of the game, by their file names. The speakers of laptops play hardly anything below 250 hertz, so punches, shots and steps need most of
/// their strength above that.
/// </summary>
internal static class Effects
{
    /// <summary>
    /// The name does more than label the file. Loudness.GetTarget looks it up, with -25 for other
    /// names that start with "ui_" and -18 for those it doesn't list, and the ending "_loop" keeps
    /// Program from trimming and fading the end, which would break the seam. A loop also needs
    /// whole waves in the part it keeps: half of the 8 seconds of "black_hole_loop" is 4, in which
    /// 41, 41.5 and 61.75 hertz make 164, 166 and 247 waves, and the filter swings twice.
    /// </summary>
    public static readonly (string Name, Func<Sound> Make)[] All =
    [
        ("ui_button_click_01", () => Tap(740).Add(Tap(1110), 0.018, 0.5)),
        ("ui_hover", () => Tap(1250)),
        ("ui_back", () => Tap(660).Add(Tap(494), 0.06)),
        ("ui_pop", () => Pop(420, 980, 0.09)),
        ("ui_toggle", () => Tap(880).Add(Tap(1320), 0.05)),
        // For invitations and requests to join, and for players who enter the lobby.
        ("ui_bell", () => Jingle(Instruments.Bell, 0.24, "E5 C5")),
        // For the check marks of the tutorial, and for the results.
        ("ui_show_complete_hook_01", () => Jingle(Instruments.Bell, 0.09, "G5 C6 E6 G6")),

        ("count_down_01", () => Beep(523, 0.22)),
        ("count_down_go", () => Beep(1047, 0.55).Add(Beep(784, 0.55), 0, 0.6).Add(Beep(1319, 0.55), 0, 0.5)),
        ("crown", () => Fanfare("G4 G4 G4 C5 - - G4+C5+E5 - - - -", 0.085)),
        ("win", () => Fanfare("C5 . C5 C5 E5+G4 - - D5+G4 - - C5+E5+G5 - - - - -", 0.1)),
        ("lose", () => Sad(0.24)),
        ("parkour_win_text_01", () => Fanfare("C5 E5 G5 C5+E5+C6 - - - -", 0.09)),
        ("parkour_lose_text_01", () => Sad(0.17)),
        ("game_parkour_save_point_01", () => Jingle(Instruments.Marimba, 0.075, "C5 G5 C6").Add(Jingle(Instruments.Bell, 0.075, "C6 G6"), 0.15, 0.4)),
        ("pickup", () => Jingle(Instruments.Marimba, 0.055, "E5 B5").Add(Pop(500, 900, 0.06), 0, 0.4)),

        ("jump", () => Sound.Tone(0.2, Wave.Triangle, time => 230 + 420 * Pow(Min(1, time / 0.13), 0.7)).LowPass(2400).Decay(0.07, 0.006)
            .Add(Air(0.14, 900, 2200), 0, 0.5)),
        ("land", () => Thud(170, 0.07).Add(Dust(0.2, 800, 21), 0, 9)),
        ("footstep_1", () => Thud(190, 0.03).Add(Dust(0.1, 1100, 22), 0, 4)),
        ("footstep_2", () => Thud(165, 0.03).Add(Dust(0.1, 900, 23), 0, 4)),
        ("punch_1", () => Smack(210, 1000, 31)),
        ("punch_2", () => Smack(180, 800, 32)),
        ("punch_3", () => Smack(240, 1250, 33)),
        ("hit_1", () => Bonk(420, 41)),
        ("hit_2", () => Bonk(340, 42)),
        ("hit_3", () => Bonk(510, 43)),
        ("shield", Shield),
        ("shield_break", () => Shards(51, 0.5).Add(Shield().ApplyEnvelope(time => Exp(-time / 0.08)), 0, 0.5)),
        ("death", () => Sound.Tone(0.55, Wave.Triangle, time => 950 * Exp(-time / 0.3) + 25 * Sin(time * Tau * 14)).LowPass(2600).FadeInOut(0.01, 0.3)
            .Add(Puff(0.5, 2600, 52), 0.3, 1.1)),

        // For a fighter who is revived. Its pitch rises in the way in which that of "death" falls.
        ("comeback", () => Sound.Tone(0.45, Wave.Triangle, time => 300 + 500 * Pow(Min(1, time / 0.35), 2) + 15 * Sin(time * Tau * 14)).LowPass(2400)
            .FadeInOut(0.04, 0.15)
            .Add(Jingle(Instruments.Marimba, 0.06, "G5 D6"), 0.32, 0.5)),

        ("pistol", () => Shot(0.16, 3800, 190, 61).AddReverb(0.5, 0.25)),
        ("rifle_loop", RifleLoop),
        ("rifle_tail", () => Shot(0.11, 4600, 170, 62).AddReverb(0.9, 0.45)),
        ("shotgun", () => Shot(0.34, 2700, 120, 63).Add(Shot(0.2, 1800, 90, 64), 0.012).Saturate(1.6).AddReverb(0.7, 0.35)),
        ("sniper", () => Shot(0.13, 6500, 230, 65).Add(Shot(0.5, 1500, 95, 66), 0.008, 0.8).Saturate(1.8).AddReverb(1.3, 0.5)),
        ("bolt", Bolt),
        ("laser", () => Sound.Tone(0.32, Wave.Saw, time => 260 + 1900 * Exp(-time / 0.07))
            .Add(Sound.Tone(0.32, Wave.Square, time => 262 + 1915 * Exp(-time / 0.07)), 0, 0.5)
            .LowPass(time => 700 + 6000 * Exp(-time / 0.1), 1.5).Decay(0.11)),
        ("laser_loop", LaserLoop),
        ("black_hole_loop", () => Sound.Tone(8, Wave.Saw, 41).Add(Sound.Tone(8, Wave.Saw, 41.5), 0, 0.9).Add(Sound.Tone(8, Wave.Triangle, 61.75), 0, 0.7)
            .LowPass(time => 900 + 500 * Sin(time * Tau / 2)).Saturate(1.6).HighPass(120).TakeSecondHalf()),
        ("photon", () => Sound.Tone(0.55, Wave.Saw, time => 90 + 900 * Pow(time / 0.55, 3)).LowPass(1500).FadeInOut(0.3, 0.03)
            .Add(Sound.Tone(0.7, Wave.Saw, time => 130 + 2400 * Exp(-time / 0.1)).Add(Shot(0.5, 3000, 90, 68)).Saturate(2).Decay(0.2), 0.5, 1.6)
            .AddReverb(1, 0.3)),
        ("quack", () => Quack(430, 0.16).Add(Pop(300, 700, 0.05), 0, 0.5)),
        ("squeak", () => Sound.Tone(0.16, Wave.Triangle, time => 1100 + 900 * Sin(Min(1, time / 0.1) * PI)).FadeInOut(0.01, 0.08)),
        ("rocket", () => Sound.Noise(0.8, 69).BandPass(time => 700 + 2600 * Min(1, time / 0.5), 1.1).FadeInOut(0.03, 0.5).Add(Pop(240, 800, 0.08), 0, 0.8)),
        ("firework", () => Blast(0.8, 4200, 73).Add(Crackle(74, 0.9), 0.12, 0.5)),
        ("grenade_launcher", () => Sound.Tone(0.3, Wave.Sine, time => 150 + 260 * Exp(-time / 0.035)).Decay(0.09).Saturate(1.5)
            .Add(Sound.Noise(0.2, 67).BandPass(620, 2.5).Decay(0.05), 0, 4)),
        ("explosion_1", () => Blast(1.5, 3200, 71)),
        ("explosion_2", () => Blast(1.9, 2100, 72)),
        ("bomb_tick", () => Instruments.WoodBlock(1150).Add(Instruments.WoodBlock(860), 0.07, 0.6)),

        // The announcer has instruments instead of a voice.
        ("announcer_start", () => Fanfare("G4 . G4 C5+E5+G5 - - - -", 0.085).Add(Gong(), 0.255, 0.3)),
        ("announcer_double", () => Strikes(2, "A4 D5")),
        ("announcer_triple", () => Strikes(3, "A4 D5 F#5")),
        ("announcer_first_blood", () => Gong().Add(Fanfare("D4+A4 - D4+A4+D5 - - - -", 0.13), 0.05)),
        ("announcer_duel", () => Duel()),
        ("announcer_black_hole", () => Siren()),
        ("announcer_lead", () => Jingle(Instruments.Marimba, 0.05, "C5 D5 E5 F5 G5 A5 B5 C6").Add(Jingle(Instruments.Bell, 0.05, "C6 G6"), 0.4, 0.4)),
        ("announcer_leave", () => Jingle(Instruments.Marimba, 0.12, "G4 E4 C4")),
        ("announcer_hurry", () => Jingle((hertz, _) => Instruments.WoodBlock(hertz), 0.11, "C6 G5 C6 G5 C6 G5 C6 G5").Add(Beep(784, 0.3), 0.9)),

        ("boing", () => Spring(0.75, 170, 0.28, 8)),
        ("spring", () => Spring(0.6, 320, 0.16, 15).Add(Pop(300, 900, 0.1), 0, 0.5)),
        ("crack", () => Smack(140, 1500, 86).Add(Smack(190, 1900, 87), 0.07, 0.7).Add(Smack(120, 1200, 88), 0.16)),
        ("knock", () => Instruments.WoodBlock(330).Add(Instruments.WoodBlock(245), 0.012, 0.8).Add(Dust(0.1, 900, 84), 0, 2)),
        ("bounce", () => Sound.Tone(0.25, Wave.Triangle, time => 250 + 170 * Exp(-time / 0.03)).LowPass(1300).Decay(0.05, 0.001)
            .Add(Dust(0.08, 800, 85), 0, 2)),
        ("whoosh", () => Air(0.36, 500, 2600)),
        // About as long as a punch.
        ("swing_1", () => Air(0.2, 380, 1900, 26, 0.6)),
        ("swing_2", () => Air(0.22, 340, 1600, 27, 0.6)),
        ("break", () => Shards(81, 0.45).Add(Smack(170, 550, 82), 0, 0.9)),
    ];

    /// <summary>
    /// The overtone at 2.7 times the pitch is no whole multiple, so the tap sounds struck rather
    /// than sung. It dies about three times as fast as the main tone and colours only the onset.
    /// </summary>
    private static Sound Tap(double hertz) =>
        Sound.Tone(0.14, Wave.Sine, hertz).Decay(0.025, 0.001).Add(Sound.Tone(0.05, Wave.Sine, hertz * 2.7).Decay(0.008, 0.001), 0, 0.3);

    /// <summary>
    /// The pitch glides evenly and then stays at its end, while the tone lasts twice as long as the
    /// glide so that it can fade. Pop(420, 980, 0.09) passes 700 hertz after 0.045 seconds.
    /// </summary>
    private static Sound Pop(double from, double to, double seconds) =>
        Sound.Tone(seconds * 2, Wave.Sine, time => from + (to - from) * Min(1, time / seconds)).Decay(seconds * 0.45, 0.003);

    /// <summary>
    /// The faint square wave adds an edge, which the low pass softens. The marimba gives the
    /// attack; it ignores its length, hence the 0.
    /// </summary>
    private static Sound Beep(double hertz, double seconds) =>
        Sound.Tone(seconds, Wave.Triangle, hertz).Add(Sound.Tone(seconds, Wave.Square, hertz), 0, 0.12).LowPass(4200).Decay(seconds * 0.35, 0.003)
            .Add(Instruments.Marimba(hertz, 0), 0, 0.6);

    /// <summary>
    /// Takes single notes with an octave, separated by one space. The signs of Fanfare don't work
    /// here: "-" makes ParseNote throw, as it has no second character, and "C5+E6" would be read as
    /// the one note C6.
    /// </summary>
    private static Sound Jingle(Func<double, double, Sound> instrument, double step, string notes)
    {
        // Only a base to add to. The loop drops what Add returns, so it relies on Add changing
        // this sound in place.
        var jingle = Sound.Silence(0.1);
        var at = 0.0;
        foreach (var note in notes.Split(' '))
        {
            // "E5" is note (5 + 1) * 12 + 4 = 76, about 659 hertz. The step is also the length of
            // the note, which the guitar heeds; marimba and bell ring on over the notes that
            // follow.
            jingle.Add(instrument(Chord.Hertz(Chord.ParseNote(note)), step), at);
            at += step;
        }
        // One reverb for the whole melody. A caller that adds another jingle adds one that has its
        // own reverb already.
        return jingle.AddReverb(0.6, 0.15);
    }

    /// <param name="notes">"-" holds the note before it, "." is a rest, and "+" joins the notes of a chord.</param>
    private static Sound Fanfare(string notes, double step)
    {
        var fanfare = Sound.Silence(0.1);
        var steps = notes.Split(' ');
        for (var i = 0; i < steps.Length; i++)
        {
            // Neither sign starts a note, but both use up a step, since the start times come from
            // the index.
            if (steps[i] is "-" or ".")
            {
                continue;
            }
            // Counts the note's own step and the dashes right after it; a rest ends the count. In
            // "C5 - - G4+C5+E5" the C5 gets 3 steps. With a step of 0.085 that is 3 * 0.085 * 0.92
            // = 0.235 seconds, so the brass starts its release shortly before the chord at 0.255.
            var held = 1 + steps.Skip(i + 1).TakeWhile(next => next == "-").Count();
            foreach (var note in steps[i].Split('+'))
            {
                var hertz = Chord.Hertz(Chord.ParseNote(note));
                // The notes of a chord share one start time, and each brings its own brass and
                // bell, so chords come out stronger than single notes.
                fanfare.Add(Instruments.Brass(hertz, held * step * 0.92), i * step, 0.5);
                // A faint bell an octave higher marks the attack. It has a fixed length, hence the
                // 0.
                fanfare.Add(Instruments.Bell(hertz * 2, 0), i * step, 0.12);
            }
        }
        return fanfare.AddReverb(0.9, 0.25);
    }

    /// <summary>A falling melody whose last note slides down.</summary>
    private static Sound Sad(double step)
    {
        var sad = Sound.Silence(0.1);
        var notes = new[] { "D5", "C#5", "C5" };
        for (var i = 0; i < notes.Length; i++)
        {
            // The three notes fall by half steps, 74, 73 and 72, and the B4 below goes on with 71.
            sad.Add(Instruments.Brass(Chord.Hertz(Chord.ParseNote(notes[i])), step * 0.8), i * step, 0.6);
        }
        // The pitch holds for the first fifth of the four steps, then slides down to 1 - 0.12 *
        // 0.8 = 0.904 of B4, from about 494 to 446 hertz. Vibrato and filter swing together at 6
        // hertz, which gives a wailing sound, and the fade takes the second half.
        var last = Sound.Tone(
            step * 4, Wave.Saw, time => Chord.Hertz(Chord.ParseNote("B4")) * (1 - 0.12 * Max(0, time / (step * 4) - 0.2) + 0.02 * Sin(time * Tau * 6)))
            .LowPass(time => 1100 + 700 * Sin(time * Tau * 6), 1.2).FadeInOut(0.02, step * 2);
        // Starts right on the step after the last short note: at 3 * 0.24 = 0.72 seconds for
        // "lose".
        return sad.Add(last, notes.Length * step, 0.6).AddReverb(0.8, 0.2);
    }

    /// <summary>
    /// The upper tones lie at about 1.5, 2.4 and 4 times the lowest, which blurs the pitch as in
    /// struck metal. The noise of the mallet comes after the long decay, so that it keeps its own
    /// short one.
    /// </summary>
    private static Sound Gong() =>
        Sound.Tone(2, Wave.Sine, 98).Add(Sound.Tone(2, Wave.Sine, 147.6), 0, 0.7).Add(Sound.Tone(2, Wave.Sine, 233.1), 0, 0.5).Add(Sound.Tone(2, Wave.Sine, 391), 0, 0.25)
            .Decay(0.5, 0.004).Add(Sound.Noise(0.5, 92).BandPass(1400, 0.8).Decay(0.09), 0, 0.5);

    /// <summary>A drum beat with each note; the last note is held.</summary>
    private static Sound Strikes(int count, string notes)
    {
        // Shared by the melody and the drums, so that the beats fall on the notes.
        const double Step = 0.15;
        // The three dashes hold the last note for 4 steps, or 4 * 0.15 * 0.92 = 0.55 seconds.
        var strikes = Fanfare(notes + " - - -", Step);
        // The count has to match the number of notes, and nothing checks this. The drums are added
        // after the reverb of Fanfare and stay dry.
        for (var i = 0; i < count; i++)
        {
            strikes.Add(Instruments.Kick(), i * Step, 0.8).Add(Instruments.Snare(), i * Step, 0.5);
        }
        return strikes;
    }

    /// <summary>A heartbeat, with a guitar above it.</summary>
    private static Sound Duel()
    {
        var duel = Sound.Silence(0.1);
        for (var i = 0; i < 3; i++)
        {
            // Beats fall at 0, 0.55 and 1.1 seconds, with a weaker echo 0.17 after each.
            duel.Add(Instruments.Kick(), i * 0.55).Add(Instruments.Kick(), i * 0.55 + 0.17, 0.6);
        }
        // A guitar step is half a heartbeat, 0.275 seconds, so the first, third and fifth notes
        // meet the strong beats. Change both times together.
        return duel.Add(Jingle(Instruments.Guitar, 0.275, "D5 F5 E5 C#5 D5"), 0, 2.5).AddReverb(0.8, 0.2);
    }

    /// <summary>
    /// Three calls of half a second. In each the pitch climbs from 330 to 520 hertz within 0.35
    /// seconds and then stays. The envelope drops to zero at the end of a call, which hides the
    /// jump back to 330.
    /// </summary>
    private static Sound Siren() =>
        Sound.Tone(1.5, Wave.Saw, time => 330 + 190 * Sin(Min(1, time % 0.5 / 0.35) * PI / 2)).LowPass(1900)
            .ApplyEnvelope(time => 1 - Pow(time % 0.5 / 0.5, 6)).FadeInOut(0.02, 0.1).AddReverb(0.9, 0.3);

    /// <summary>
    /// The pitch falls quickly to half of the given one, from 170 to 85 hertz for "land".
    /// Saturation adds overtones that small speakers can play.
    /// </summary>
    private static Sound Thud(double hertz, double decay) =>
        Sound.Tone(decay * 5, Wave.Sine, time => hertz * (0.5 + 0.5 * Exp(-time / 0.03))).Decay(decay, 0.002).Saturate(1.4);

    /// <summary>
    /// Keeps the noise between 200 hertz and the given limit, which therefore has to be higher than
    /// 200. Little strength is left after both filters, so some callers add it at up to 9 times.
    /// </summary>
    private static Sound Dust(double seconds, double hertz, int seed) => Sound.Noise(seconds, seed).LowPass(hertz).HighPass(200).Decay(seconds * 0.3, 0.002);

    /// <param name="curve">Below 1 it is loudest before its middle.</param>
    private static Sound Air(double seconds, double from, double to, int seed = 25, double curve = 1) =>
        Sound.Noise(seconds, seed).BandPass(time => from + (to - from) * Sin(time / seconds * PI), 1.6)
            .ApplyEnvelope(time => Pow(Sin(Pow(time / seconds, curve) * PI), 2));

    /// <summary>
    /// The filter closes as the noise fades: for "death" from 2850 hertz towards 250, passing about
    /// 1200 after an eighth of a second. The slower attack makes it a puff and not a shot.
    /// </summary>
    private static Sound Puff(double seconds, double hertz, int seed) =>
        Sound.Noise(seconds, seed).LowPass(time => 250 + hertz * Exp(-time / (seconds * 0.25))).Decay(seconds * 0.22, 0.012);

    /// <summary>
    /// The body pitch is the height of the fall above 150 hertz, not the pitch itself: 210 starts
    /// at 360. Saturating after the noise is added fuses both into one blow.
    /// </summary>
    private static Sound Smack(double bodyHertz, double noiseHertz, int seed) =>
        Sound.Tone(0.22, Wave.Sine, time => 150 + bodyHertz * Exp(-time / 0.03)).Decay(0.04, 0.001)
            .Add(Sound.Noise(0.22, seed).BandPass(noiseHertz, 0.9).LowPass(2200).Decay(0.035, 0.0008), 0, 4).Saturate(2.2);

    /// <summary>
    /// The pitch drops to 0.62 of the given one, from 420 to 260 hertz for "hit_1". The seed
    /// changes only the smack beneath it.
    /// </summary>
    private static Sound Bonk(double hertz, int seed) =>
        Sound.Tone(0.3, Wave.Triangle, time => hertz * (0.62 + 0.38 * Exp(-time / 0.035))).LowPass(1900).Decay(0.06, 0.001)
            .Add(Smack(160, 700, seed), 0, 0.8);

    /// <summary>
    /// The three tones rise by about a third of their pitch in the same 0.16 seconds, 392 to 522,
    /// 590 to 786 and 1180 to 1572, so the chord keeps its intervals. The envelope trembles between
    /// half and full strength, but spares the air added after it.
    /// </summary>
    private static Sound Shield() =>
        Sound.Tone(0.7, Wave.Triangle, time => 392 + 130 * Min(1, time / 0.16)).Add(Sound.Tone(0.7, Wave.Triangle, time => 590 + 196 * Min(1, time / 0.16)), 0, 0.7)
            .Add(Sound.Tone(0.7, Wave.Sine, time => 1180 + 392 * Min(1, time / 0.16)), 0, 0.4)
            .ApplyEnvelope(time => 0.75 + 0.25 * Sin(time * Tau * 17)).FadeInOut(0.05, 0.5).Add(Air(0.3, 1500, 5000), 0, 0.5);

    /// <summary>
    /// The given length scales filter and decay, and the sound lasts twice as long to fade out. For
    /// "pistol" the noise closes from 4700 to 900 hertz while the body falls from 270 to 80. The
    /// strong saturation at the end flattens both into a crack.
    /// </summary>
    private static Sound Shot(double seconds, double noiseHertz, double bodyHertz, int seed) =>
        Sound.Noise(seconds * 2, seed).LowPass(time => 900 + noiseHertz * Exp(-time / (seconds * 0.06))).Decay(seconds * 0.28, 0.0006)
            .Add(Sound.Tone(seconds * 2, Wave.Sine, time => 80 + bodyHertz * Exp(-time / 0.022)).Decay(seconds * 0.3, 0.0006), 0, 0.3).Saturate(2.6);

    /// <summary>The bolt of a rifle, back and forth.</summary>
    private static Sound Bolt()
    {
        return Click(700).Add(Click(840), 0.17);

        // Both clicks use the same noise; only the pitch and the noise band, at three times the
        // pitch, tell them apart.
        static Sound Click(double hertz) => Instruments.WoodBlock(hertz).Add(Sound.Noise(0.06, 74).BandPass(hertz * 3, 1.5).Decay(0.012, 0.001), 0, 2);
    }

    /// <summary>Ten shots in one second, so that a burst can begin and end at every tenth of it.</summary>
    private static Sound RifleLoop()
    {
        var loop = Sound.Silence(1);
        for (var i = 0; i < 10; i++)
        {
            // The remainders vary tone and body in different orders, and the seed differs per
            // shot, so the burst doesn't sound like one repeated sample. Shot 3 gets 4200 + 250 *
            // 1, 165 + 3 * 4 and seed 65. A shot of 0.11 lasts 0.22 seconds, so it is faded to
            // zero between 0.09 and 0.1 and then cut there; without the fade the cut would click,
            // and without the cut the last shot would run past the second.
            loop.Add(Shot(0.11, 4200 + 250 * (i * 7 % 5), 165 + 3 * (i * 3 % 5), 62 + i).ApplyEnvelope(time => Min(1, Max(0, (0.1 - time) / 0.01)))
                .Truncate(0.1), i * 0.1);
        }
        return loop;
    }

    /// <summary>The loop consists of whole waves, so that it has no seam.</summary>
    private static Sound LaserLoop() =>
        Sound.Tone(1.6, Wave.Saw, 220).Add(Sound.Tone(1.6, Wave.Saw, 222.5), 0, 0.8).Add(Sound.Tone(1.6, Wave.Sine, 1760), 0, 0.25).LowPass(2600)
            .TakeSecondHalf();

    /// <summary>
    /// The pitch falls from 1.15 to 0.8 of the given one, while the band sinks from 1500 to 800
    /// hertz like a closing beak.
    /// </summary>
    private static Sound Quack(double hertz, double seconds) =>
        Sound.Tone(seconds, Wave.Saw, time => hertz * (1.15 - 0.35 * time / seconds)).BandPass(time => 1500 - 700 * time / seconds, 2.2).Saturate(2.5)
            .FadeInOut(0.012, 0.07);

    private static Sound Crackle(int seed, double seconds)
    {
        var random = new Random(seed);
        var crackle = Sound.Silence(seconds);
        for (var i = 0; i < 30; i++)
        {
            // The first random number sets the time and the second the strength, from 0.3 to 0.8.
            // Drawing them in another order would change the sound.
            crackle.Add(Sound.Noise(0.02, seed + i).HighPass(1800).Decay(0.004, 0.0005), random.NextDouble() * seconds, 0.3 + random.NextDouble() * 0.5);
        }
        return crackle;
    }

    private static Sound Blast(double seconds, double noiseHertz, int seed)
    {
        // Noise closes from a bright burst to a rumble at 400 hertz, over a body that falls from
        // 129 to 34. Saturation gives that body overtones; the debris comes later and stays
        // undistorted.
        var blast = Sound.Noise(seconds, seed).LowPass(time => 400 + noiseHertz * Exp(-time / (seconds * 0.07)), 0.8).Decay(seconds * 0.24, 0.002)
            .Add(Sound.Tone(seconds, Wave.Sine, time => 34 + 95 * Exp(-time / 0.09)).Decay(seconds * 0.2, 0.001), 0, 0.35).Saturate(3);
        // Debris that falls down again.
        var random = new Random(seed);
        for (var i = 0; i < 14; i++)
        {
            // Pieces start from 0.15 seconds until half the length later, so up to 0.9 in a blast
            // of 1.5. Their own noise seeds and limits of 1200 to 2999 hertz keep them apart.
            blast.Add(Dust(0.06, 1200 + random.Next(1800), seed + i), 0.15 + random.NextDouble() * seconds * 0.5, 0.1 + random.NextDouble() * 0.15);
        }
        return blast.AddReverb(1, 0.2);
    }

    /// <summary>
    /// The pitch climbs to 1.9 times its start in 0.3 seconds, with a wobble of up to 28 percent on
    /// top. The decay belongs to the wobble, not to the loudness. The factor 1 + time speeds the
    /// wobble up: 8 hertz have become 16 after half a second.
    /// </summary>
    private static Sound Spring(double seconds, double hertz, double decay, double wobbleHertz) =>
        Sound.Tone(
            seconds, Wave.Triangle, time =>
                hertz * (1 + 0.9 * Min(1, time / 0.3)) * (1 + 0.28 * Exp(-time / decay) * Sin(time * Tau * wobbleHertz * (1 + time))))
            .LowPass(2300).Decay(seconds * 0.33, 0.004);

    private static Sound Shards(int seed, double seconds)
    {
        var random = new Random(seed);
        var shards = Sound.Noise(0.12, seed).HighPass(2200).Decay(0.02, 0.0008);
        for (var i = 0; i < 16; i++)
        {
            var hertz = 1300 + random.Next(3600);
            // The power crowds the shards towards the start: a random 0.5 becomes 0.29, or 0.14
            // seconds of 0.5. The second tone at 1.47 times the pitch makes them clink like glass.
            shards.Add(
                Sound.Tone(0.12, Wave.Sine, hertz).Add(Sound.Tone(0.12, Wave.Sine, hertz * 1.47), 0, 0.6).Decay(0.02 + random.NextDouble() * 0.02, 0.0008),
                Pow(random.NextDouble(), 1.8) * seconds, 0.12 + random.NextDouble() * 0.25);
        }
        return shards;
    }
}
