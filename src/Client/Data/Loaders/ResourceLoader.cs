namespace Client.Data;

/// <summary>A loader that the whole game shares.</summary>
public abstract class ResourceLoader<T> : ResourceLoaderBase where T : ResourceLoader<T>
{
    private static T? s_ins;

    /// <summary>Null before the loaders are made and after they have ended.</summary>
    public static T? ins => s_ins.Alive();

    public override void Destroy()
    {
        if (ReferenceEquals(s_ins, this))
        {
            s_ins = null;
        }
        base.Destroy();
    }

    protected override void Awake() => s_ins = (T)this;
}
