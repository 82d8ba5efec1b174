/*
 * Moves the parts of a panel's rows under one node per tag and keeps enough bookkeeping to take a
 * row out again. The first row added makes the nodes through MakeNodes, and later rows join them.
 * A row's place is its index in the per-tag lists, so Add appends to these lists and Forget
 * removes the same index from each of them. Remove closes the gap that a row leaves, while
 * GiveBack calls DeBatch on the row's parts and shifts nothing.
 */
using Client.Ui;

namespace Client.Script;

/// <summary>
/// Puts the like parts of a list's rows (all pictures, all names...) under common nodes, so that each kind is drawn at once. All rows have the
/// same parts: place i of every kind belongs to the same row.
/// </summary>
internal sealed class PanelBatching(UILuaPanel panel)
{
    private readonly Dictionary<string, Transform> _tags_node = [];
    private readonly Dictionary<string, List<UIBatch>> _tags_objects = [];
    private readonly Dictionary<GameObject, UIBatch[]> _obj_uibatch = [];
    private GameObject? root;

    public void AddAll()
    {
        if (panel.GetComponentInChildren<UIBatch>() == null || Content is not { } content)
        {
            return;
        }
        // Works on a copy of the children, since the first Add can put the new root under this
        // same content.
        foreach (var entry in content.transform.Cast<Transform>().ToArray())
        {
            Add(entry.gameObject);
        }
    }

    public void Add(GameObject entry)
    {
        var parts = entry.GetComponentsInChildren<UIBatch>(true);
        if (parts.Length == 0)
        {
            Debug.LogError("UILuaBase_Batch AddBatchComponent error .you want to batch a UIComponent but there has no any UIBatch");
            return;
        }
        // Runs before the row is recorded, so a row that fails here can be added again later.
        if (root == null && !MakeNodes(parts))
        {
            return;
        }
        if (!_obj_uibatch.TryAdd(entry, parts))
        {
            return;
        }
        foreach (var part in parts)
        {
            // Only the first row's tags have nodes; a part with another tag stays in its row.
            if (_tags_node.TryGetValue(part.BatchTag, out var node))
            {
                part.Batch(node);
                _tags_objects[part.BatchTag].Add(part);
            }
        }
    }

    public void Remove(GameObject entry)
    {
        if (PlaceOf(entry) is not { } place)
        {
            return;
        }
        foreach (var parts in _tags_objects.Values)
        {
            // Runs from the end so that each part reads its predecessor's position before that one
            // changes. With four rows and place 1 removed, row 3 takes the position of row 2, then
            // row 2 that of row 1.
            for (var i = parts.Count - 1; i > place; i--)
            {
                parts[i].transform.position = parts[i - 1].transform.position;
            }
        }
        Forget(entry, place);
    }

    public void GiveBack(GameObject entry)
    {
        if (PlaceOf(entry) is not { } place)
        {
            return;
        }
        foreach (var part in _obj_uibatch[entry])
        {
            // A part may have been destroyed since its row was added.
            if (part != null)
            {
                part.DeBatch();
            }
        }
        Forget(entry, place);
    }

    public void GiveBackAll()
    {
        // Copies the keys, because GiveBack removes them from the dictionary.
        foreach (var entry in _obj_uibatch.Keys.ToArray())
        {
            GiveBack(entry);
        }
    }

    private UIBatchContentTag? Content => panel.GetComponentInChildren<UIBatchContentTag>(true);

    private bool MakeNodes(UIBatch[] parts)
    {
        // The first part's type decides for the whole panel.
        var parent = parts[0].type == UIBatch.Type.ListView ? Content?.transform : panel.transform;
        if (parent == null)
        {
            Debug.LogError("UILuaBase_Batch AddBatchComponent error .can not find LayoutGroup in listview ");
            return false;
        }
        root = new GameObject("BatchRoot", typeof(RectTransform), typeof(UILuaPanel.BatchRoot)) { layer = panel.gameObject.layer };
        // The list lays out its rows, not this.
        root.AddComponent<EngineApi.UI.LayoutElement>().ignoreLayout = true;
        root.transform.SetParent(parent, false);
        foreach (var part in parts.DistinctBy(part => part.BatchTag).Order(UIBatch.Comparer))
        {
            var node = new GameObject("Batch_" + part.BatchTag, typeof(RectTransform)) { layer = root.layer };
            node.AddComponent<UILuaPanel.BatchNode>().BatchTag = part.BatchTag;
            node.transform.SetParent(root.transform, false);
            _tags_node[part.BatchTag] = node.transform;
            _tags_objects[part.BatchTag] = [];
        }
        return true;
    }

    /// <summary>Null for a row that isn't drawn with the others.</summary>
    private int? PlaceOf(GameObject entry) =>
        _obj_uibatch.TryGetValue(entry, out var parts) && _tags_objects[parts[0].BatchTag].IndexOf(parts[0]) is >= 0 and var place ? place : null;

    /// <summary>
    /// Needs one part per tag in each row, or the lists' indexes would no longer match.
    /// </summary>
    private void Forget(GameObject entry, int place)
    {
        foreach (var parts in _tags_objects.Values)
        {
            parts.RemoveAt(place);
        }
        _obj_uibatch.Remove(entry);
    }
}
