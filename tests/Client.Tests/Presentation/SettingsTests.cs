/*
 * Checks the Settings component together with what it controls: stored preferences, volumes,
 * quality level and the audio listener. Several values are static or stored and outlive a Settings
 * object, so tests create a second one to stand for the next scene. Sound effects are checked
 * through the mixer group and through templates that contain an audio source.
 */
using Client.Presentation;

namespace Client.Tests.Presentation;

public sealed class SettingsTests : GameTest
{
    [Fact]
    public void FirstRunIsSilentUntilScriptsEnableSound()
    {
        var settings = new GameObject("Settings").AddComponent<Settings>();
        // The stored defaults are 1, but the volumes in use stay 0 until music_on is set and the
        // preferences are loaded again.
        Assert.Equal((0f, 0f), (settings.volume, settings.soundEffect));
        Assert.Equal((1f, 1f), (Preferences.GetFloat("volume"), Preferences.GetFloat("soundEffect")));
        Preferences.SetInt("music_on", 1);
        Preferences.SetFloat("volume", 0.4f);
        settings.LoadPlayerPerfs();
        Assert.Equal(0.4f, settings.volume);
    }

    [Fact]
    public void ScriptsEnableSoundIfMapEditorIsFirstScene()
    {
        Game.Load("MapEditorSelectTheme");
        RunUntil(static () => Settings.ins is { volume: 1, soundEffect: 1 });
    }

    [Fact]
    public void ChosenQualityOutlivesTheScene()
    {
        new GameObject("Settings").AddComponent<Settings>().SetQualityLevel(QualityLevel.Low);
        new GameObject("Settings").AddComponent<Settings>();
        Game.RunFrames();
        // The stored number differs from the engine's level: choosing Low stores 1, while
        // GetQualityLevel returns 0 for Low in the next test.
        Assert.Equal((QualityLevel.Low, 1), (Settings._QualityLevel, Preferences.GetInt("QualitySetting")));
    }

    /// <summary>Once the player has chosen a quality, a slow computer doesn't change it any more, even after a restart.</summary>
    [Fact]
    public void OnlyDefaultQualityFollowsTheHardware()
    {
        var settings = new GameObject("Settings").AddComponent<Settings>();
        Assert.Equal(QualityLevel.Normal, Settings._QualityLevel);
        // Nobody has chosen a quality yet, so slow frames lower it from Normal to Low.
        DrawSlowly();
        Assert.Equal((QualityLevel.Low, 0), (Settings._QualityLevel, QualitySettings.GetQualityLevel()));
        settings.SetQualityLevel(QualityLevel.Normal);
        // Resetting the level and loading the preferences act as a restart: the choice must now
        // come from storage, and the same slow frames no longer change it.
        QualitySettings.ResetQualityLevel();
        settings.LoadPlayerPerfs();
        DrawSlowly();
        Assert.Equal((QualityLevel.Normal, 1), (Settings._QualityLevel, QualitySettings.GetQualityLevel()));

        static void DrawSlowly()
        {
            // Four of five frames take 0.05 seconds, so 320 of the 400 are slow. A single fast
            // frame must not start the count anew.
            for (var i = 0; i < 400; i++)
            {
                // Now and then a frame is fast enough.
                QualitySettings.RecordFrameTime(i % 5 == 0 ? 0.02f : 0.05f);
            }
        }
    }

    [Fact]
    public void ThereIsAlwaysOneAudioListener()
    {
        var first = new GameObject("Settings").AddComponent<Settings>();
        var hip = new GameObject("Hip").transform;
        hip.position = new Vector3(0, 3, 0);
        Settings.SetAudioListenerParentTranform(hip);
        Assert.Equal(hip.position, first.AudioListenerFollow!.transform.position);
        Assert.Equal(1, CountAudioListeners());
        // A second Settings must not bring a second active listener, and destroying both must not
        // take away the last one.
        var second = new GameObject("Settings").AddComponent<Settings>();
        Assert.Equal(1, CountAudioListeners());
        Object.DestroyImmediate(second.gameObject);
        Object.DestroyImmediate(first.gameObject);
        Assert.Equal(1, CountAudioListeners());
    }

    [Fact]
    public void AudioListenerSurvivesOldScenes()
    {
        var old = new GameObject("Settings").AddComponent<Settings>();
        var current = new GameObject("Settings").AddComponent<Settings>();
        Object.DestroyImmediate(old.gameObject);
        // The old scene is destroyed after the new one has started, and must not take the listener
        // of the current Settings with it.
        Assert.Same(current.AudioListenerFollow, AudioListener.current!.gameObject);
    }

    [Fact]
    public void PausedSoundEffectsResumeAtLatestVolume()
    {
        var settings = new GameObject("Settings").AddComponent<Settings>();
        settings.SetEffectVolume(0.6f);
        settings.PauseAudio();
        // Pausing twice must not remember the silent volume 0 as the one to resume, or 0.6 would
        // be lost.
        settings.PauseAudio();
        Assert.Equal(0, settings.soundEffect);
        settings.ResumeAudio();
        settings.ResumeAudio();
        Assert.Equal(0.6f, settings.soundEffect);
        settings.PauseAudio();
        // A volume set during a pause stays silent, but replaces the one that ResumeAudio brings
        // back.
        settings.SetEffectVolume(0.2f);
        Assert.Equal(0, settings.soundEffect);
        settings.ResumeAudio();
        Assert.Equal(0.2f, settings.soundEffect);
    }

    [Fact]
    public void MapObjectSoundsFollowVolumeAtOnce()
    {
        var settings = new GameObject("Settings").AddComponent<Settings>();
        var checkpoint = Template.Load("Map/Templates/MapObject/common/checkpoint.template").Instantiate();
        settings.SetEffectVolume(0);
        // No frame runs in between: the volume belongs to the mixer group, so it also reaches
        // objects that already exist.
        Assert.Equal(0, checkpoint.GetComponent<AudioSource>()!.outputAudioMixerGroup!.volume);
    }

    [Theory]
    [InlineData("Effects/Battle/Effects_BlackHole.template")]
    [InlineData("Map/Templates/MapObject/parts/bomb.template")]
    public void LoopingSoundsAreSilentWhilePaused(string template)
    {
        var obj = Template.Load(template).Instantiate();
        var sound = obj.GetComponentInChildren<AudioSource>(true)!;
        sound.gameObject.SetActive(true);
        // The calls run from left to right and each leaves its time scale behind, so this plays,
        // pauses and resumes the same sound.
        Assert.Equal((true, false, true), (IsHeardAt(1), IsHeardAt(0), IsHeardAt(1)));

        bool IsHeardAt(float speed)
        {
            Time.timeScale = speed;
            Game.RunFrames(2);
            return sound.isPlaying;
        }
    }

    /// <summary>
    /// Listeners that are disabled may exist beside the active one and don't count.
    /// </summary>
    private static int CountAudioListeners() => Object.FindObjectsOfType<AudioListener>().Count(listener => listener.isActiveAndEnabled);
}
