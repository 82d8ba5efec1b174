using EngineApi.UI;

namespace Client.Playground;

/// <summary>Every control of the user interface in the game's look.</summary>
public static class UiGallery
{
    private const int Rows = 30;

    [PlaygroundScene("ui", "Every control: click, drag, scroll, type, or walk with the arrow keys.")]
    public static void Build()
    {
        var gallery = Template.Load("playground/ui.template").Instantiate();
        var rows = gallery.transform.Find("Right/Rows/Viewport/Content");
        for (var i = 1; i <= Rows; i++)
        {
            var row = Template.Load("UI/button.template").Instantiate(rows);
            row.GetComponentInChildren<Text>()!.text = $"Row {i}";
            row.AddComponent<LayoutElement>().preferredHeight = 56;
        }
    }
}
