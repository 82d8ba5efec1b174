namespace Client.Match;

/// <summary>Keeps the things of a battle alike on all machines. One in each battle scene.</summary>
public sealed partial class MultiPlayerMgr : ScriptBehaviour
{
    private static MultiPlayerMgr? s_ins;

    /// <summary>Null outside of a battle.</summary>
    public static MultiPlayerMgr? ins => s_ins == null ? null : s_ins;

    protected override void Awake() => s_ins = this;

    protected override void OnDestroy()
    {
        if (ReferenceEquals(s_ins, this))
        {
            s_ins = null;
        }
    }
}
