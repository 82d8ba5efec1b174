using Client.Maps;

namespace Client.MapEditor;

/// <summary>Makes or records changes of the map that can be undone, one step each.</summary>
public static class EditorRuntime
{
    /// <summary>A layer's number and data, and whether the map has the layer.</summary>
    private readonly record struct LayerState(int Index, MapEditorStroageData.MapLayerData? Data, bool Exists);

    /// <summary>Records new pieces. Pieces that are added to the list afterwards belong to the same step.</summary>
    /// <param name="newLayer">The number of the layer that was created for them; 0 for none.</param>
    public static void RecordCreation(List<GameObject> pieces, int newLayer = 0) => RecordStep(
        // Nothing is destroyed when the step falls out of the history: a piece erased since then may still come back.
        GetLayerRecorder(newLayer, false) + (() => EditorUndo.RecordObject(pieces, false, ApplyActive)),
        GetLayerRecorder(newLayer, true) + (() => EditorUndo.RecordObject(pieces, true, ApplyActive)));

    /// <summary>Removes a piece from the map.</summary>
    public static void Delete(GameObject? piece) => Delete(piece, []);

    /// <param name="stroke">The pieces that the same step has removed so far; this piece is added to them.</param>
    public static void Delete(GameObject? piece, List<GameObject> stroke)
    {
        if (piece == null)
        {
            return;
        }
        var recording = EditorUndo.Enabled;
        EditorUndo.Enabled = false;
        EditorSelection.SetObjects(null);
        EditorUndo.Enabled = recording;
        piece.SetActive(false);
        stroke.Add(piece);
        if (stroke.Count == 1)
        {
            RecordStep(() => EditorUndo.RecordObject(stroke, true, ApplyActive), () => EditorUndo.RecordObject(stroke, false, ApplyActive, DestroyPermanently));
        }
    }

    /// <summary>Call it before a piece is moved, turned or scaled, and the returned action afterwards.</summary>
    public static Action BeginMove(Transform piece)
    {
        var before = Placement.FromTransform(piece);
        return () =>
        {
            if (piece != null && Placement.FromTransform(piece) != before)
            {
                RecordStep(
                    () => EditorUndo.RecordObject(piece, before, ApplyPose), () => EditorUndo.RecordObject(piece, Placement.FromTransform(piece), ApplyPose));
            }
        };
    }

    /// <summary>Puts a weapon into a weapon point, or removes it. Returns the weapon's slot, counted from 1; 0 if the point doesn't have it now.</summary>
    public static int ToggleWeapon(MapObjectWeaponSpawnPoint point, int weapon)
    {
        var before = point.weapon_ids;
        var slot = point.Toggle(weapon);
        RecordStep(() => EditorUndo.RecordObject(point, before, ApplyWeapons), () => EditorUndo.RecordObject(point, point.weapon_ids, ApplyWeapons));
        return slot;
    }

    public static void MoveEdges(LevelEdges newEdges)
    {
        var before = MapEditorStroageData.Edges;
        MapEditorStroageData.Edges = newEdges;
        RecordStep(
            () => EditorUndo.RecordObject(typeof(LevelEdges), before, ApplyEdges), () => EditorUndo.RecordObject(typeof(LevelEdges), newEdges, ApplyEdges));
    }

    /// <summary>Swaps the numbers of two layers, and selects the one that now has the number <paramref name="to"/>.</summary>
    internal static void SwapLayers(int from, int to)
    {
        var layer = EditorLayerMgr.ins.GetLayerByIndex(from)!;
        RecordStep(() => EditorUndo.RecordObject(layer, from, Apply), () => EditorUndo.RecordObject(layer, to, Apply));
        Apply(new Record(layer, to, Apply));

        static bool Apply(Record record)
        {
            var (layers, index) = (EditorLayerMgr.ins, (int)record.State!);
            var current = layers.GetLayerIndex((Transform)record.Target);
            if (current < 1 || current == index)
            {
                return false;
            }
            layers.SwitchLayer(current, index);
            layers.SelectLayer(index);
            return true;
        }
    }

    internal static void RecordLayerCreation(int index) => RecordStep(GetLayerRecorder(index, false), GetLayerRecorder(index, true));

    internal static void DeleteLayer(int index)
    {
        var layers = EditorLayerMgr.ins;
        var (recordRestored, recordRemoved) = (GetLayerRecorder(index, true), GetLayerRecorder(index, false));
        layers.DetachLayer(index);
        if (layers.AddMissingGround() is > 0 and var newGroundLayer)
        {
            // Undo removes the new ground layer before the deleted layer returns, since both may have the same number.
            recordRestored = GetLayerRecorder(newGroundLayer, false) + recordRestored;
            recordRemoved += GetLayerRecorder(newGroundLayer, true);
        }
        layers.RefreshData();
        RecordStep(recordRestored, recordRemoved);
    }

    /// <summary>
    /// Returns an action that records whether the map has a layer. Each step that adds or removes a layer needs it, so that a removed layer's number is
    /// free when undo brings the layer back.
    /// </summary>
    private static Action GetLayerRecorder(int index, bool exists)
    {
        if (index < 1)
        {
            return static () => { };
        }
        var (layers, layer) = (EditorLayerMgr.ins, EditorLayerMgr.ins.GetLayerByIndex(index)!);
        var state = new LayerState(index, layers.GetLayerDataByIndex(index), exists);
        return () => EditorUndo.RecordObject(layer, state, ApplyLayer);
    }

    private static bool ApplyLayer(Record record)
    {
        var (layers, layer, state) = (EditorLayerMgr.ins, (Transform)record.Target, (LayerState)record.State!);
        if (layer == null || state.Exists == layers.GetLayerIndex(layer) > 0)
        {
            return false;
        }
        if (state.Exists)
        {
            layers.SetSlot(state.Index, layer, state.Data);
            layer.gameObject.SetActive(state.Data?.visible ?? true);
            layers.SelectLayer(state.Index);
        }
        else
        {
            layers.DetachLayer(state.Index);
            layers.RefreshData();
        }
        return true;
    }

    /// <summary>Records the states before and after as separate groups, so that undo and redo both stop at the right one.</summary>
    private static void RecordStep(Action before, Action after)
    {
        foreach (var record in (ReadOnlySpan<Action>)[before, after])
        {
            EditorUndo.BeginRecord();
            record();
            EditorUndo.EndRecord();
        }
    }

    private static bool ApplyActive(Record record)
    {
        var hasChanged = false;
        foreach (var piece in (List<GameObject>)record.Target)
        {
            hasChanged |= SetActive(piece, (bool)record.State!);
        }
        if (hasChanged)
        {
            ScrollTo((List<GameObject>)record.Target);
        }
        return hasChanged;
    }

    private static bool SetActive(GameObject piece, bool isActive)
    {
        if (piece == null || piece.activeSelf == isActive)
        {
            return false;
        }
        if (piece == EditorSelection.activeGameObject)
        {
            MapEditorInputMgr.ins.ClearSelectObject();
        }
        // Without checking limits: undo brings pieces back however full the map is.
        piece.SetActive(isActive);
        MapObjectRoot.ins?.RefreshAround(piece);
        return true;
    }

    private static bool ApplyPose(Record record)
    {
        var (piece, pose) = ((Transform)record.Target, (Placement)record.State!);
        if (piece == null || Placement.FromTransform(piece) == pose)
        {
            return false;
        }
        RevealPoint(piece);
        MapObjectRoot.ins?.ModifyPiece(piece.gameObject, () => pose.ApplyTo(piece));
        ScrollTo([piece.gameObject]);
        return true;
    }

    private static bool ApplyWeapons(Record record)
    {
        var (point, weapons) = ((MapObjectWeaponSpawnPoint)record.Target, (List<int>)record.State!);
        if (point == null || point.HasSameWeapons(weapons))
        {
            return false;
        }
        RevealPoint(point.transform);
        point.weapon_ids = weapons;
        MapEditorInputMgr.ins.ChooseWeaponPoint(MapObjectRoot.ins!, point);
        return true;
    }

    private static bool ApplyEdges(Record record)
    {
        var hasChanged = MapEditorStroageData.Edges != (LevelEdges)record.State!;
        MapEditorStroageData.Edges = (LevelEdges)record.State;
        return hasChanged;
    }

    /// <summary>Makes a spawn point or weapon point visible: these are hidden while other pieces are placed.</summary>
    private static void RevealPoint(Transform target)
    {
        if (target.GetComponent<MapPoint>() is { } point && !point.gameObject.activeSelf)
        {
            MapEditorMgr.ins.StartPlacing(point is MapObjectSpawnPoint ? MapEditorStep.SpawnPoint : MapEditorStep.WeaponSpawn);
        }
    }

    /// <summary>Moves the view to the changed pieces, which may be far away.</summary>
    private static void ScrollTo(List<GameObject> pieces) => EditorView.ins?.ScrollTo(pieces.Where(static piece => piece != null)
        .Select(static piece => piece.GetComponent<MapObjectBase>()).OfType<MapObjectBase>().Where(static piece => !MapObjectRoot.FillsView(piece))
        .Select(static piece => piece.Bounds));

    private static void DestroyPermanently(Record record)
    {
        foreach (var piece in (List<GameObject>)record.Target)
        {
            if (piece != null && !piece.activeSelf)
            {
                MapObjectRoot.ins?.DestroyObjectImmediate(piece);
            }
        }
    }
}
