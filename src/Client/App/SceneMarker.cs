namespace Client.App;

/// <summary>Tells the rest of the game that its scene is there.</summary>
public abstract class SceneMarker<T> : ScriptBehaviour where T : SceneMarker<T>
{
    private static T? s_ins;

    /// <summary>Null while the scene isn't loaded.</summary>
    public static T? ins => s_ins == null ? null : s_ins;

    protected override void Awake() => s_ins = (T)this;

    protected override void OnDestroy()
    {
        if (ReferenceEquals(s_ins, this))
        {
            s_ins = null;
        }
    }
}
