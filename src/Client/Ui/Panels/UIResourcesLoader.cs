using Client.Data;
using EngineApi.Lua;

namespace Client.Ui;

/// <summary>
/// Loads the parts of screens. A panel's template is UI/Panel/NAME/NAME.template, a component's UI/Component/NAME/NAME.template; images are named by
/// their path below UI.
/// </summary>
public sealed class UIResourcesLoader : ResourceLoader<UIResourcesLoader>
{
    public override string GetAssetPathPreName() => "UI/";

    /// <summary>A new panel with exactly this name, or the template itself.</summary>
    public GameObject? LoadPanel(string name, bool instantiate) => LoadByName("Panel/" + name, name, instantiate, parent: null, stayWorldPosition: false);

    public GameObject? LoadComponent(string name, bool instantiate, Transform? parent, bool stayWorldPosition) =>
        LoadByName("Component/" + name, name, instantiate, parent, stayWorldPosition);

    /// <summary>Like <see cref="LoadComponent"/>, but returns the component's script table.</summary>
    public LuaTable? LoadLuaComponent(string name, bool instantiate, Transform? parent, bool stayWorldPosition)
    {
        var made = LoadComponent(name, instantiate, parent, stayWorldPosition);
        return made == null ? null : made.GetComponent<UILuaComponent>()?.GetLuaTable();
    }

    public Sprite? LoadSprite(string path, string name, string ext) => Load<Sprite>(path, name + ext);

    /// <summary>With trilinear filtering, for images that are shown much smaller than they are.</summary>
    public Texture? LoadTexture(string path, string name, string ext)
    {
        var texture = Load<Texture>(path, name + ext);
        if (texture != null)
        {
            texture.filterMode = FilterMode.Trilinear;
        }
        return texture;
    }

    public void DestroyPanel(GameObject? panel) => Object.Destroy(panel);

    private GameObject? LoadByName(string folder, string name, bool instantiate, Transform? parent, bool stayWorldPosition)
    {
        var template = Load<GameObject>(folder, $"{folder}/{name}.template");
        if (template == null || !instantiate)
        {
            return template;
        }
        var made = Instantiate(template, parent, stayWorldPosition);
        made.name = name;
        return made;
    }
}
