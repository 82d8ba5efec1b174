using EngineApi.UI;

namespace Client.Ui;

/// <summary>Replaces a panel's content with a note and a close button when its script is missing, or fails in Awake or Start.</summary>
internal static class BrokenPanel
{
    private const string Note = "UI/broken.template";

    public static void ReplaceContent(UILuaPanel panel)
    {
        foreach (Transform part in panel.transform)
        {
            part.gameObject.SetActive(false);
        }
        var note = Template.Load(Note).Instantiate(panel.transform);
        PanelStack.SetObjectLayer(note.transform, panel.gameObject.layer);
        note.GetComponentInChildren<Button>()!.onClick!.AddListener(() =>
        {
            panel.gameObject.SetActive(false);
            Object.Destroy(panel.gameObject);
            UIMgr.ins?.RefreshPanelZDepth();
        });
    }
}
