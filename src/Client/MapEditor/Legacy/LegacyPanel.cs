namespace Client.MapEditor;

/// <summary>A panel that a scene's buttons show and hide.</summary>
public abstract class LegacyPanel : EditorPanel
{
    public void Show() => gameObject.SetActive(true);

    public void Hide() => gameObject.SetActive(false);
}
