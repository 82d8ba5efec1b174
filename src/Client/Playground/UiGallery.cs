/*
 * Instantiates the gallery's template and fills its scroll list with 10,000 rows, whose labels are
 * written by a callback that gets the row and its zero-based index.
 */
using Client.Ui;
using EngineApi.UI;

namespace Client.Playground;

/// <summary>Shows every control of the user interface.</summary>
public static class UiGallery
{
    private const int Rows = 10_000;

    [PlaygroundScene("ui", "Every control: click, drag, scroll, type, or walk with the arrow keys.")]
    public static void Build()
    {
        var gallery = Template.Load("playground/ui.template").Instantiate();
        var rows = gallery.GetComponentInChildren<LoopScrollRect>()!;
        var source = new LoopScrollSendIndexSource();
        source.SetCallBack(static (row, index) => row.GetComponentInChildren<Text>()!.text = $"Row {index + 1}");
        (rows.dataSource, rows.totalCount) = (source, Rows);
        // Comes last, because the cells are filled from the source and the count set above.
        rows.RefillCells();
    }
}
