namespace Client.MapObjects;

/// <summary>An object that exists once per level; <see cref="ins"/> is that of the newest level.</summary>
public abstract class LevelSingleton<T> : SyncableMapObject where T : LevelSingleton<T>
{
    private static T? s_ins;

    /// <summary>Null while there is none.</summary>
    public static T? ins => s_ins.Alive();

    /// <summary>Sets <see cref="ins"/> only now, as it joins a level: previews of maps have such objects too, and are rendered while a level runs.</summary>
    public override void SetId(int number)
    {
        base.SetId(number);
        s_ins = (T)this;
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(s_ins, this))
        {
            s_ins = null;
        }
    }
}
