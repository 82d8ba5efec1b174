/*
 * Opens the map editor together with its older panels. Build starts the editor and adds this
 * component, whose Update then polls until the panel manager and the map root both exist, opens
 * the panels once and destroys its own object.
 */
using Client.MapEditor;

namespace Client.Playground;

/// <summary>Opens the panels as soon as the editor is loaded.</summary>
public sealed class LegacyEditorPanelsDemo : ScriptBehaviour
{
    [PlaygroundScene("oldpanels", "The map editor with its older panels: layers that ask before they are deleted, and the properties of an object.")]
    public static void Build()
    {
        EditorScene.Build();
        new GameObject("Old panels").AddComponent<LegacyEditorPanelsDemo>();
    }

    /// <summary>
    /// The object must outlive a scene change to be there when the editor has loaded.
    /// </summary>
    protected override void Awake() => DontDestroyOnLoad(gameObject);

    protected override void Update()
    {
        if (MapEditorUIMgr.ins is { } panels && MapObjectRoot.ins is { } root)
        {
            panels.ShowPanel<UIPanelLayer>();
            panels.ShowPanel<UIPanelProperty2>();
            root.gameObject.AddComponent<Prefab40Property>();
            panels.GetPanel<UIPanelProperty2>()?.InitData(root.gameObject);
            Destroy(gameObject);
        }
    }
}
