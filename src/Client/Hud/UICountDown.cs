using Client.Core;
using Client.Maps;
using Client.Match;
using Client.Player;
using Client.Presentation;

namespace Client.Hud;

/// <summary>Counts down to the start of a level.</summary>
public sealed class UICountDown : SceneSingleton<UICountDown>
{
    /// <summary>The word at the end of the countdown.</summary>
    public GameObject? lastWord;

    /// <summary>Plays the countdown, and shows the names of all fighters meanwhile.</summary>
    public void Play()
    {
        // The next banner hides the countdown.
        GameMgr.ins?.Banner.ReplaceCurrent(remove: () => GetComponent<Animator>()?.Play("empty"));
        GetComponent<Animator>()?.Play("321fight_op");
        if (lastWord != null)
        {
            LocalizedText.Show(lastWord, GameMgr.ins?.topSceneLevelInfo is { mode: MapGameMode.Parkour } ? "GO!" : "FIGHT!");
        }
        EmojiPlay.ins?.HideAllEmojiPlay();
        foreach (var fighter in GameMgr.ins?.characterAllList ?? [])
        {
            if (fighter != null && fighter.MiscSet.Alive() is { } overhead)
            {
                // Shows the name above the fighter. Runs on the fighter's own component, so that it ends when they leave.
                overhead.StartCoroutine(overhead.ShowHead());
            }
        }
    }

    protected override void Awake()
    {
        base.Awake();
        LevelSwitcher.CountdownStarted += Play;
    }

    protected override void OnDestroy()
    {
        LevelSwitcher.CountdownStarted -= Play;
        base.OnDestroy();
    }

    /// <summary>Plays a sound; called by the animation.</summary>
    public void Say(string sound) => UISounds.Play(sound);
}
