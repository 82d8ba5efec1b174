using Client.Core;
using Client.Maps;
using Client.Match;
using Client.Player;
using Client.Presentation;

namespace Client.Hud;

/// <summary>Counts down to the start of a level.</summary>
public sealed class UICountDown : SceneSingleton<UICountDown>
{
    /// <summary>What it all leads up to.</summary>
    public GameObject? lastWord;

    /// <summary>Meanwhile everybody is introduced by name.</summary>
    public void Play()
    {
        GameMgr.ins?.Banner.Take(() => GetComponent<Animator>()?.Play("empty"));
        GetComponent<Animator>()?.Play("321fight_op");
        if (lastWord != null)
        {
            Words.Show(lastWord, GameMgr.ins?.topSceneLevelInfo is { mode: MapGameMode.Parkour } ? "GO!" : "FIGHT!");
        }
        EmojiPlay.ins?.HideAllEmojiPlay();
        foreach (var fighter in GameMgr.ins?.characterAllList ?? [])
        {
            if (fighter != null && fighter.MiscSet.Alive() is { } overhead)
            {
                // Whoever leaves takes the name along.
                overhead.StartCoroutine(overhead.ShowHead());
            }
        }
    }

    protected override void Awake()
    {
        base.Awake();
        LevelSequence.CountDownBegins += Play;
    }

    protected override void OnDestroy()
    {
        LevelSequence.CountDownBegins -= Play;
        base.OnDestroy();
    }

    /// <summary>The animation calls it.</summary>
    public void Say(string sound) => UISounds.Play(sound);
}
