using Client.MapObjects;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>Adds, removes and moves the layers of the map that is being built. Scenery can move between the background and the foreground.</summary>
public sealed class EditorLayerMgr : LayerMgr
{
    private const int FirstGround = 21;
    private const int LastGround = 40;

    internal EditorLayerMgr()
    {
    }

    /// <summary>The layers of the map in the editor.</summary>
    public static EditorLayerMgr ins => EditorSession.Current.Layers;

    /// <summary>Raised when a layer was added, removed, moved or revealed, or when another one is selected for editing.</summary>
    public event Action? Changed;

    protected override Transform? parent => MapObjectRoot.ins == null ? null : MapObjectRoot.ins.transform;

    /// <summary>Adds a layer for scenery behind the ground.</summary>
    public void CreateBackDecLayer() => CreateLayerBetween(1, FirstGround - 1);

    public void CreateTerrainLayer() => CreateLayerBetween(FirstGround, LastGround);

    /// <summary>Adds a layer for scenery in front of the ground.</summary>
    public void CreateForeDecLayer() => CreateLayerBetween(LastGround + 1, MAX_LAYER_COUNT);

    /// <summary>The next free slot from start to end, after the edited layer if that is one of them; -1 if all are used.</summary>
    public int GetFreeLayerIndex(int start, int end)
    {
        var first = curEditLayer >= start && curEditLayer < end ? curEditLayer + 1 : start;
        for (var i = 0; i <= end - start; i++)
        {
            var candidate = start + (first - start + i) % (end - start + 1);
            if (!HasLayer(candidate))
            {
                return candidate;
            }
        }
        return -1;
    }

    /// <summary>Removes a layer with all that is on it. Players can undo this.</summary>
    public void DeleteLayer(int layerIndex)
    {
        if (HasLayer(layerIndex))
        {
            EditorRuntime.DeleteLayer(layerIndex);
        }
    }

    /// <summary>Swaps two layers with what is on them; one of the slots may be empty.</summary>
    public void SwitchLayer(int firstIndex, int secondIndex)
    {
        if (firstIndex == secondIndex || !HasLayer(firstIndex) && !HasLayer(secondIndex))
        {
            return;
        }
        var (first, firstData) = RemoveFromSlot(firstIndex);
        var (second, secondData) = RemoveFromSlot(secondIndex);
        SetSlot(firstIndex, second, secondData);
        SetSlot(secondIndex, first, firstData);
        RefreshData();
    }

    public void SelectLayer(int layerIndex)
    {
        curEditLayer = layerIndex;
        RefreshData();
    }

    /// <summary>The slot to which a layer moves if it is moved farther back; -1 if it can't. Ground stays among the ground.</summary>
    public int GetUpLayerIndex(int curLayerIndex) =>
        IsTerrainLayer(curLayerIndex) ? FindNextUsed(curLayerIndex, -1, IsTerrainLayer)
        : FindNextUsed(curLayerIndex, -1, IsScenery) is > 0 and var next ? next
        : curLayerIndex > LastGround ? FirstGround - 1
        : -1;

    /// <summary>The slot to which a layer moves if it is moved farther to the front; -1 if it can't.</summary>
    public int GetDownLayerIndex(int curLayerIndex) =>
        IsTerrainLayer(curLayerIndex) ? FindNextUsed(curLayerIndex, 1, IsTerrainLayer)
        : FindNextUsed(curLayerIndex, 1, IsScenery) is > 0 and var next ? next
        : curLayerIndex < FirstGround ? LastGround + 1
        : -1;

    /// <summary>The edited layer. If none is selected, this selects a ground layer, and creates it if necessary.</summary>
    public Transform GetCurLayerTransform()
    {
        if (!HasLayer(curEditLayer))
        {
            if (!HasLayer(TERRAIN_LAYER_INDEX))
            {
                CreateLayer(TERRAIN_LAYER_INDEX, 1, 1);
                RefreshData();
            }
            curEditLayer = TERRAIN_LAYER_INDEX;
        }
        return layers[curEditLayer - 1]!;
    }

    public MapEditorStroageData.MapLayerData? GetLayerDataByIndex(int layerIndex) =>
        layerIndex is >= 1 and <= MAX_LAYER_COUNT ? layerdatas[layerIndex - 1] : null;

    public static bool IsTerrainLayer(int layerIndex) => layerIndex is >= FirstGround and <= LastGround;

    public bool HasLayer(int layerIndex) => layerIndex >= 1 && GetLayerByIndex(layerIndex) != null;

    /// <summary>The slot of a layer's transform; 0 for anything else.</summary>
    public int GetLayerIndex(Transform? layer) => layer == null ? 0 : Array.IndexOf(layers, layer) + 1;

    public void ShowLayer(int layerIndex) => SetVisible(layerIndex, true);

    /// <summary>A hidden layer is still part of the map.</summary>
    public void HideLayer(int layerIndex) => SetVisible(layerIndex, false);

    /// <summary>Shows a layer if it is hidden, so that players see what they place on it.</summary>
    internal void Reveal(int layerIndex)
    {
        if (GetLayerDataByIndex(layerIndex) is { visible: false })
        {
            ShowLayer(layerIndex);
            RefreshData();
        }
    }

    /// <summary>Sets the parallax of the edited layer: 1 keeps it in place, and with less it follows the camera.</summary>
    public void SetMoveFactor(float x, float y)
    {
        if (GetLayerDataByIndex(curEditLayer) is { } data && float.IsFinite(x) && float.IsFinite(y))
        {
            (data.moveFactorX, data.moveFactorY) = (x, y);
        }
    }

    public override void RefreshData()
    {
        base.RefreshData();
        SafeInvoker.CallAll(Changed);
    }

    /// <summary>Empties a slot; the layer itself stays in the scene.</summary>
    internal (Transform? Layer, MapEditorStroageData.MapLayerData? Data) RemoveFromSlot(int layerIndex)
    {
        var taken = (GetLayerByIndex(layerIndex), layerdatas[layerIndex - 1]);
        (layers[layerIndex - 1], layerdatas[layerIndex - 1]) = (null, null);
        return taken;
    }

    internal void SetSlot(int layerIndex, Transform? layer, MapEditorStroageData.MapLayerData? data)
    {
        if (layer == null)
        {
            return;
        }
        layer.name = "layer" + layerIndex;
        data ??= new MapEditorStroageData.MapLayerData { moveFactorX = 1, moveFactorY = 1 };
        data.layerIndex = layerIndex;
        (layers[layerIndex - 1], layerdatas[layerIndex - 1]) = (layer, data);
    }

    /// <summary>Removes a layer from the map, but keeps it for undo. If it was selected, a ground layer is selected instead, if there is one.</summary>
    internal void DetachLayer(int layerIndex)
    {
        var layer = RemoveFromSlot(layerIndex).Layer!;
        SetVisible(layer, false);
        if (curEditLayer == layerIndex)
        {
            curEditLayer = FindNextUsed(FirstGround - 1, 1, IsTerrainLayer);
        }
    }

    /// <summary>Adds a ground layer if there is none. Returns the number of the new layer, otherwise 0.</summary>
    internal int AddMissingGround()
    {
        if (FindNextUsed(FirstGround - 1, 1, IsTerrainLayer) > 0)
        {
            return 0;
        }
        CreateLayer(TERRAIN_LAYER_INDEX, 1, 1);
        return TERRAIN_LAYER_INDEX;
    }

    private static bool IsScenery(int layerIndex) => !IsTerrainLayer(layerIndex);

    private void CreateLayerBetween(int start, int end)
    {
        var free = GetFreeLayerIndex(start, end);
        if (free > 0)
        {
            CreateLayer(free, 1, 1);
            EditorRuntime.RecordLayerCreation(free);
            RefreshData();
        }
    }

    private int FindNextUsed(int from, int step, Func<int, bool> isAllowed)
    {
        for (var i = from + step; i is >= 1 and <= MAX_LAYER_COUNT; i += step)
        {
            if (isAllowed(i) && HasLayer(i))
            {
                return i;
            }
        }
        return -1;
    }

    private void SetVisible(int layerIndex, bool visible)
    {
        if (HasLayer(layerIndex))
        {
            SetVisible(layers[layerIndex - 1]!, visible);
            layerdatas[layerIndex - 1]!.visible = visible;
        }
    }

    /// <summary>Shows or hides a layer. Hiding it deselects its selected piece.</summary>
    private static void SetVisible(Transform layer, bool visible)
    {
        if (!visible && MapEditorInputMgr.ins.CurrentSelectObject is { } piece && piece.transform.parent == layer)
        {
            MapEditorInputMgr.ins.ClearSelectObject();
        }
        layer.gameObject.SetActive(visible);
    }
}
