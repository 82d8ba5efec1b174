namespace Client.MapEditor;

/// <summary>The base of the editor's older panels, which buttons of older scenes show and hide.</summary>
public abstract class LegacyPanel : EditorPanel
{
    public void Show() => gameObject.SetActive(true);

    public void Hide() => gameObject.SetActive(false);
}
