namespace Client.Core;

/// <summary>A component of which there is one at a time; of several the newest counts.</summary>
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
