using Client.Maps;

namespace Client.MapEditor;

/// <summary>The changes of the map that can be taken back: one step each.</summary>
public static class EditorRuntime
{
    /// <summary>A layer's place among the others, and whether it is there.</summary>
    private readonly record struct LayerState(int Index, MapEditorStroageData.MapLayerData? Data, bool IsThere);

    /// <summary>Something new stands on the map. What is added to the list afterwards belongs to the same step.</summary>
    /// <param name="newLayer">The number of the layer that has come with it; 0 for none.</param>
    public static void Created(List<GameObject> pieces, int newLayer = 0) => RecordStep(
        // Whatever falls out of the steps stays: it may have been erased and still come back.
        RecordLayer(newLayer, false) + (() => EditorUndo.RecordObject(pieces, false, ApplyActive)),
        RecordLayer(newLayer, true) + (() => EditorUndo.RecordObject(pieces, true, ApplyActive)));

    /// <summary>Takes something off the map.</summary>
    public static void Delete(GameObject? piece) => Delete(piece, []);

    /// <param name="stroke">What has gone in the same step before it; the piece is added.</param>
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
            RecordStep(() => EditorUndo.RecordObject(stroke, true, ApplyActive), () => EditorUndo.RecordObject(stroke, false, ApplyActive, DestroyForGood));
        }
    }

    /// <summary>Something is about to be moved, turned or scaled. Call what this answers when it is done.</summary>
    public static Action BeginMove(Transform piece)
    {
        var before = Placement.Of(piece);
        return () =>
        {
            if (piece != null && Placement.Of(piece) != before)
            {
                RecordStep(() => EditorUndo.RecordObject(piece, before, ApplyPose), () => EditorUndo.RecordObject(piece, Placement.Of(piece), ApplyPose));
            }
        };
    }

    /// <summary>Puts a weapon into a point, or takes it out. Answers its slot from 1; 0 when it isn't there afterwards.</summary>
    public static int ToggleWeapon(MapObjectWeaponSpawnPoint point, int weapon)
    {
        var before = point.weapon_ids;
        var slot = point.Toggle(weapon);
        RecordStep(() => EditorUndo.RecordObject(point, before, ApplyWeapons), () => EditorUndo.RecordObject(point, point.weapon_ids, ApplyWeapons));
        return slot;
    }

    public static void MoveEdges(LevelEdges wanted)
    {
        var before = MapEditorStroageData.Edges;
        MapEditorStroageData.Edges = wanted;
        RecordStep(() => EditorUndo.RecordObject(typeof(LevelEdges), before, ApplyEdges), () => EditorUndo.RecordObject(typeof(LevelEdges), wanted, ApplyEdges));
    }

    /// <summary>A layer changes places with another one, and stays the one that is edited.</summary>
    internal static void MoveLayer(int from, int to)
    {
        var layer = EditorLayerMgr.ins.GetLayerByIndex(from)!;
        RecordStep(() => EditorUndo.RecordObject(layer, from, Apply), () => EditorUndo.RecordObject(layer, to, Apply));
        Apply(new Record(layer, to, Apply));

        static bool Apply(Record record)
        {
            var (layers, wanted) = (EditorLayerMgr.ins, (int)record.State!);
            var now = layers.IndexOf((Transform)record.Target);
            if (now < 1 || now == wanted)
            {
                return false;
            }
            layers.SwitchLayer(now, wanted);
            layers.SelectLayer(wanted);
            return true;
        }
    }

    internal static void CreatedLayer(int index) => RecordStep(RecordLayer(index, false), RecordLayer(index, true));

    internal static void DeleteLayer(int index)
    {
        var layers = EditorLayerMgr.ins;
        var (isBack, isGone) = (RecordLayer(index, true), RecordLayer(index, false));
        layers.PutAway(index);
        if (layers.AddMissingGround() is > 0 and var ground)
        {
            // It goes before the other one returns: they may share a number.
            isBack = RecordLayer(ground, false) + isBack;
            isGone += RecordLayer(ground, true);
        }
        layers.RefreshData();
        RecordStep(isBack, isGone);
    }

    /// <summary>Every step that gives or takes a number is written down, so that a number is free when its layer returns.</summary>
    private static Action RecordLayer(int index, bool isThere)
    {
        if (index < 1)
        {
            return static () => { };
        }
        var (layers, layer) = (EditorLayerMgr.ins, EditorLayerMgr.ins.GetLayerByIndex(index)!);
        var state = new LayerState(index, layers.GetLayerDataByIndex(index), isThere);
        return () => EditorUndo.RecordObject(layer, state, ApplyLayer);
    }

    private static bool ApplyLayer(Record record)
    {
        var (layers, layer, state) = (EditorLayerMgr.ins, (Transform)record.Target, (LayerState)record.State!);
        if (layer == null || state.IsThere == layers.IndexOf(layer) > 0)
        {
            return false;
        }
        if (state.IsThere)
        {
            layers.Put(state.Index, layer, state.Data);
            layer.gameObject.SetActive(state.Data?.visible ?? true);
            layers.SelectLayer(state.Index);
        }
        else
        {
            layers.PutAway(state.Index);
            layers.RefreshData();
        }
        return true;
    }

    /// <summary>What was and what is now are groups of their own, so that both directions stop at the right one.</summary>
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
            Reveal((List<GameObject>)record.Target);
        }
        return hasChanged;
    }

    private static bool SetActive(GameObject piece, bool wanted)
    {
        if (piece == null || piece.activeSelf == wanted)
        {
            return false;
        }
        if (piece == EditorSelection.activeGameObject)
        {
            MapEditorInputMgr.ins.ClearSelectObject();
        }
        // However full the map is: what was there comes back.
        piece.SetActive(wanted);
        MapObjectRoot.ins?.RefreshAround(piece);
        return true;
    }

    private static bool ApplyPose(Record record)
    {
        var (piece, wanted) = ((Transform)record.Target, (Placement)record.State!);
        if (piece == null || Placement.Of(piece) == wanted)
        {
            return false;
        }
        ShowStepOf(piece);
        MapObjectRoot.ins?.ChangeAt(piece.gameObject, () => wanted.GiveTo(piece));
        Reveal([piece.gameObject]);
        return true;
    }

    private static bool ApplyWeapons(Record record)
    {
        var (point, wanted) = ((MapObjectWeaponSpawnPoint)record.Target, (List<int>)record.State!);
        if (point == null || point.HasSameWeapons(wanted))
        {
            return false;
        }
        ShowStepOf(point.transform);
        point.weapon_ids = wanted;
        // One goes on with that one.
        MapEditorInputMgr.ins.ChooseWeaponPoint(MapObjectRoot.ins!, point);
        return true;
    }

    private static bool ApplyEdges(Record record)
    {
        var hasChanged = MapEditorStroageData.Edges != (LevelEdges)record.State!;
        MapEditorStroageData.Edges = (LevelEdges)record.State;
        return hasChanged;
    }

    /// <summary>One sees what is taken back: points are hidden while other things are placed.</summary>
    private static void ShowStepOf(Transform thing)
    {
        if (thing.GetComponent<MapPoint>() is { } point && !point.gameObject.activeSelf)
        {
            MapEditorMgr.ins.EnterStep(point is MapObjectSpawnPoint ? MapEditorStep.SpawnPoint : MapEditorStep.WeaponSpawn);
        }
    }

    /// <summary>It may lie far from where one works now.</summary>
    private static void Reveal(List<GameObject> pieces) => EditorView.ins?.Reveal(pieces.Where(static piece => piece != null)
        .Select(static piece => piece.GetComponent<MapObjectBase>()).OfType<MapObjectBase>().Where(static piece => !MapObjectRoot.IsEverywhere(piece))
        .Select(static piece => piece.Bounds));

    private static void DestroyForGood(Record record)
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
