/*
 * Turns the hierarchy of open panels into drawing order, depth and visibility. Sort fills
 * OpenPanels with the topmost panel first, walks down it to find what is covered, then back up to
 * number the canvases. Layers must be filled beforehand, and InsertNewest has to run before Sort,
 * which takes the order of siblings as given.
 */
using Client.Cameras;
using Client.Data;

namespace Client.Ui;

/// <summary>Sorts the open panels, and hides those that a full-screen panel covers.</summary>
internal sealed class PanelStack
{
    private const float DepthFor3d = 10;
    private const int OrderStep = 10;

    /// <summary>The parents of panels, from the lowest layer up.</summary>
    public List<Transform> Layers { get; } = [];

    /// <summary>The open panels, the last in the hierarchy first.</summary>
    public List<UILuaPanel> OpenPanels { get; } = [];

    /// <summary>An unknown number gets the default layer.</summary>
    public Transform? GetLayer(int number)
    {
        // With five layers, -1 and 5 both fall through to Layers[2]; with fewer than three, the
        // lowest layer is used, or null if there are none.
        if (number >= 0 && number < Layers.Count)
        {
            return Layers[number];
        }
        return Layers.Count > 2 ? Layers[2] : Layers.FirstOrDefault();
    }

    public void Sort()
    {
        CollectOpenPanels();
        HideCovered();
        ApplyOrder();
    }

    /// <summary>If a layer's newest panel has a fixed order, puts it below those with a higher order.</summary>
    public static void InsertNewest(Transform layer)
    {
        var canvases = layer.GetComponentsInChildren<UILuaPanel>()
            .Select(static panel => panel.GetComponent<Canvas>()).OfType<Canvas>().ToList();
        // The newest panel must already be the last child and have its sortingOrder set. With
        // orders 10, 50, 30 the first higher one is at index 1, so the newest moves there; an
        // order of 0 leaves it last.
        if (canvases is [.., { sortingOrder: > 0 } newest]
            && canvases.FindIndex(canvas => canvas.sortingOrder > newest.sortingOrder) is >= 0 and var index)
        {
            newest.transform.SetSiblingIndex(index);
        }
    }

    public static void SetObjectLayer(Transform? panel, int layer)
    {
        if (panel != null)
        {
            // Includes inactive parts, so that one activated later is on the same layer as its
            // panel.
            foreach (var part in panel.GetComponentsInChildren<Transform>(true))
            {
                part.gameObject.layer = layer;
            }
        }
    }

    private void CollectOpenPanels()
    {
        OpenPanels.Clear();
        foreach (var layer in Layers)
        {
            for (var i = 0; i < layer.childCount; i++)
            {
                var child = layer.GetChild(i).gameObject;
                if (child.activeInHierarchy && child.GetComponent<UILuaPanel>() is { } panel)
                {
                    OpenPanels.Add(panel);
                }
            }
        }
        OpenPanels.Reverse();
    }

    private void HideCovered()
    {
        var covered = false;
        foreach (var panel in OpenPanels)
        {
            // Covered panels stay active, but UICamera doesn't draw the Default layer. The flag
            // changes only after this line, so the full-screen panel itself stays visible and just
            // those below it vanish.
            SetObjectLayer(panel.transform, covered ? ConstLayers.Default : ConstLayers.UI);
            covered |= panel.isFullScreenUI;
        }
        SceneCameraMgr.Singleton.SetCamerasState(!covered);
    }

    private void ApplyOrder()
    {
        var (depth, order) = (0f, 0);
        for (var i = OpenPanels.Count - 1; i >= 0; i--)
        {
            var panel = OpenPanels[i];
            // Nothing below a full-screen panel is drawn, so depth can start again from 0.
            depth = panel.isFullScreenUI ? 0 : depth;
            panel.transform.localPosition = new Vector3(0, 0, depth);
            // Added after the panel is placed, so a 3D panel shifts only those above it: 3D, flat,
            // 3D, flat get 0, 10, 10, 20.
            depth += panel.is3dPanel ? DepthFor3d : 0;
            if (panel.GetComponent<Canvas>() is { } canvas)
            {
                // Fixed orders don't advance the count: showOrder 0, 50, 0 gives 10, 50, 20.
                order += panel.showOrder == 0 ? OrderStep : 0;
                (canvas.overrideSorting, canvas.sortingLayerID) = (true, 0);
                canvas.sortingOrder = panel.showOrder == 0 ? order : panel.showOrder;
            }
        }
    }
}
