namespace Client.MapEditor;

/// <summary>A sheet that a scene's keys show and hide.</summary>
public abstract class OlderSheet : EditorPanel
{
    public void Show() => gameObject.SetActive(true);

    public void Hide() => gameObject.SetActive(false);
}
