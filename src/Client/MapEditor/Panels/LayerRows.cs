/*
 * Keeps a pool of row objects and matches it to the used layers on each Refresh. Rows are created
 * when too few exist and hidden when too many: with four rows and layers 2, 5 and 7, the fourth is
 * hidden.
 */
using Client.MapObjects;

namespace Client.MapEditor;

/// <summary>A row for each used layer of the map, from the farthest to the nearest.</summary>
internal sealed class LayerRows(Transform content, Action<int> delete)
{
    private readonly List<UIPanelLayerItem> _rows = [];

    public void Refresh()
    {
        var layers = EditorLayerMgr.ins;
        var used = Enumerable.Range(1, LayerMgr.MAX_LAYER_COUNT).Where(layers.HasLayer).ToArray();
        // If the template can't be loaded, the loop ends, and the last layers go without a row.
        while (_rows.Count < used.Length && MapLoader.ins?.LoadEditorV1("LayerItem") is { } template)
        {
            _rows.Add(Object.Instantiate(template, content).GetComponent<UIPanelLayerItem>()!);
        }
        for (var i = 0; i < _rows.Count; i++)
        {
            _rows[i].gameObject.SetActive(i < used.Length);
            if (i < used.Length)
            {
                _rows[i].InitData(layers.GetLayerDataByIndex(used[i])!, delete);
            }
        }
    }
}
