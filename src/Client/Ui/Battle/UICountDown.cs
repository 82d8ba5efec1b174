using Client.Match;

namespace Client.Ui;

/// <summary>Counts down to the start of a level.</summary>
public sealed class UICountDown : ScriptBehaviour
{
    private static UICountDown? s_ins;

    public static UICountDown? ins => s_ins == null ? null : s_ins;

    /// <summary>Meanwhile everybody is introduced by name.</summary>
    public void Play()
    {
        GetComponent<Animator>()?.Play("321fight_op");
        foreach (var who in GameMgr.ins?.characterAllList ?? [])
        {
            if (who != null && who.MiscSet is { } overhead)
            {
                StartCoroutine(overhead.ShowHead());
            }
        }
    }

    /// <summary>The animation calls it.</summary>
    public void Say(string sound) => UISounds.Play(sound);

    protected override void Awake() => s_ins = this;

    protected override void OnDestroy()
    {
        if (ReferenceEquals(s_ins, this))
        {
            s_ins = null;
        }
    }
}
