namespace Client.Data;

/// <summary>Shortcuts for creating objects from the templates in the folder "oldres", and for destroying them.</summary>
public static class PrefabsMgr
{
    public static GameObject? Load(string asset, bool show_error)
    {
        var template = OldResLoader.ins == null ? null : OldResLoader.ins.Load(asset);
        if (template == null)
        {
            if (show_error)
            {
                Debug.LogError("PrefabsMgr.Load can not find" + asset);
            }
            return null;
        }
        return Object.Instantiate(template, template.transform.position, template.transform.localRotation);
    }

    public static void Destroy(GameObject? obj) => Object.Destroy(obj);

    public static void DestroyImmediate(GameObject? obj) => Object.DestroyImmediate(obj);
}
