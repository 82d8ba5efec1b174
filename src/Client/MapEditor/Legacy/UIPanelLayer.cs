/*
 * Lists the layers through LayerRows and passes button clicks on to EditorLayerMgr. A row's delete
 * button leads to ConfirmDeletion, which notes the layer and opens the question; only the OK
 * button then deletes it.
 */
namespace Client.MapEditor;

/// <summary>The older list of layers: it can only add scenery layers, and asks before it deletes one.</summary>
public sealed class UIPanelLayer : LegacyPanel
{
    private const string Question = "Bottom/MessageBox";

    private LayerRows _rows = null!;

    private static EditorLayerMgr Layers => EditorLayerMgr.ins;

    /// <summary>The layer that the question is about.</summary>
    [NotCloned] public int deletedLayerIndex { get; set; } = -1;

    /// <summary>
    /// Doesn't choose a layer: deletedLayerIndex must be set first, as ConfirmDeletion does.
    /// </summary>
    public void ShowMsgBox() => Show(Question, true);

    public void Refresh() => _rows.Refresh();

    protected override void Awake()
    {
        _rows = new LayerRows(transform.Find("Mid/List/Viewport/Content")!, ConfirmDeletion);
        OnClick("Top/btnClose", Hide);
        OnClick("Mid/btnAddBackDec", Layers.CreateBackDecLayer);
        OnClick("Mid/btnAddForeDec", Layers.CreateForeDecLayer);
        OnClick(Question + "/btnOK", () =>
        {
            Show(Question, false);
            Layers.DeleteLayer(deletedLayerIndex);
        });
        OnClick(Question + "/btnCancel", () => Show(Question, false));
        Layers.Changed += Refresh;
        Refresh();
    }

    /// <summary>
    /// The panel listens while hidden, too, so only its destruction ends the subscription.
    /// </summary>
    protected override void OnDestroy() => Layers.Changed -= Refresh;

    private void ConfirmDeletion(int layer)
    {
        deletedLayerIndex = layer;
        ShowMsgBox();
    }
}
