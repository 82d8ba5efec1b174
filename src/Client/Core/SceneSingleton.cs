namespace Client.Core;

/// <summary>A component that exists once at a time; if there are several, the newest counts.</summary>
public abstract class SceneSingleton<T> : ScriptBehaviour where T : SceneSingleton<T>
{
    private static T? s_ins;

    /// <summary>Null while there is none.</summary>
    public static T? ins => s_ins.Alive();

    protected override void Awake() => s_ins = (T)this;

    protected override void OnDestroy()
    {
        if (ReferenceEquals(s_ins, this))
        {
            s_ins = null;
        }
    }
}
