namespace Client.MapObjects;

/// <summary>A thing of which there is one at a time: that of the newest level.</summary>
public abstract class LevelSingleton<T> : SyncableMapObject where T : LevelSingleton<T>
{
    private static T? s_ins;

    /// <summary>Null while there is none.</summary>
    public static T? ins => s_ins.Alive();

    /// <summary>Only then it belongs to a level. Pictures of maps show such things too, and are taken while one runs.</summary>
    public override void SetLevelNumber(int number)
    {
        base.SetLevelNumber(number);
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
