namespace Client.Data;

/// <summary>Templates by the long names that older code uses.</summary>
public sealed class OldResLoader : ResourceLoaderBase
{
    public static OldResLoader? ins { get; private set; }

    public GameObject? Load(string objName) => Load<GameObject>("oldres", "oldres/" + objName + ".template");

    protected override void Awake() => ins = this;
}
