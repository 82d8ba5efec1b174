using Client.Core;

namespace Client.Ui;

/// <summary>
/// Saves draw calls: puts the same parts of a list's rows (all images, all names...) below common nodes, so that each kind is drawn at once. All rows
/// have the same parts: index i of every kind belongs to the same row.
/// </summary>
internal sealed class PanelBatching(UILuaPanel panel)
{
    private readonly Dictionary<string, Transform> _nodesByTag = [];
    private readonly Dictionary<string, List<UIBatch>> _partsByTag = [];
    private readonly Dictionary<GameObject, UIBatch[]> _partsByRow = [];
    private GameObject? _root;

    public void AddAll()
    {
        if (panel.GetComponentInChildren<UIBatch>() == null || Content is not { } content)
        {
            return;
        }
        foreach (var row in content.transform.Cast<Transform>().ToArray())
        {
            // From the second call on, the common nodes can be among the rows, and the rows that were added before have no parts left.
            if (row.gameObject != _root && !_partsByRow.ContainsKey(row.gameObject))
            {
                Add(row.gameObject);
            }
        }
    }

    public void Add(GameObject row)
    {
        var parts = row.GetComponentsInChildren<UIBatch>(true);
        if (parts.Length == 0)
        {
            Debug.LogError("UILuaBase_Batch AddBatchComponent error .you want to batch a UIComponent but there has no any UIBatch");
            return;
        }
        if (_root == null && !CreateNodes(parts))
        {
            return;
        }
        if (!_partsByRow.TryAdd(row, parts))
        {
            return;
        }
        if (row.GetComponent<UILuaComponent>() != null)
        {
            row.FetchComponent<BatchedRow>().Parts = parts;
        }
        foreach (var part in parts)
        {
            if (_nodesByTag.TryGetValue(part.BatchTag, out var node))
            {
                part.Batch(node);
                _partsByTag[part.BatchTag].Add(part);
            }
        }
    }

    /// <summary>For a row that is about to be destroyed, together with its parts: the rows after it move up.</summary>
    public void Remove(GameObject row)
    {
        if (GetIndex(row) is not { } index)
        {
            return;
        }
        foreach (var parts in _partsByTag.Values)
        {
            for (var i = parts.Count - 1; i > index; i--)
            {
                parts[i].transform.position = parts[i - 1].transform.position;
            }
        }
        RemoveRow(row, index);
    }

    /// <summary>The opposite of <see cref="Add"/>.</summary>
    public void RestoreParts(GameObject row)
    {
        if (GetIndex(row) is not { } index)
        {
            return;
        }
        foreach (var part in _partsByRow[row])
        {
            if (part != null)
            {
                part.DeBatch();
            }
        }
        RemoveRow(row, index);
    }

    public void RestoreAll()
    {
        foreach (var row in _partsByRow.Keys.ToArray())
        {
            RestoreParts(row);
        }
    }

    private UIBatchContentTag? Content => panel.GetComponentInChildren<UIBatchContentTag>(true);

    private bool CreateNodes(UIBatch[] parts)
    {
        var parent = parts[0].type == UIBatch.Type.ListView ? Content?.transform : panel.transform;
        if (parent == null)
        {
            // What is missing is the UIBatchContentTag.
            Debug.LogError("UILuaBase_Batch AddBatchComponent error .can not find LayoutGroup in listview ");
            return false;
        }
        _root = new GameObject("BatchRoot", typeof(RectTransform), typeof(UILuaPanelExtensions.BatchRoot)) { layer = panel.gameObject.layer };
        // The list must lay out only its rows, not this node.
        _root.AddComponent<EngineApi.UI.LayoutElement>().ignoreLayout = true;
        _root.transform.SetParent(parent, false);
        foreach (var part in parts.DistinctBy(part => part.BatchTag).Order(UIBatch.Comparer))
        {
            var node = new GameObject("Batch_" + part.BatchTag, typeof(RectTransform)) { layer = _root.layer };
            node.AddComponent<UILuaPanelExtensions.BatchNode>().BatchTag = part.BatchTag;
            node.transform.SetParent(_root.transform, false);
            _nodesByTag[part.BatchTag] = node.transform;
            _partsByTag[part.BatchTag] = [];
        }
        return true;
    }

    /// <summary>Null for a row that isn't drawn with the others.</summary>
    private int? GetIndex(GameObject row) =>
        _partsByRow.TryGetValue(row, out var parts) && _partsByTag[parts[0].BatchTag].IndexOf(parts[0]) is >= 0 and var index ? index : null;

    private void RemoveRow(GameObject row, int index)
    {
        foreach (var parts in _partsByTag.Values)
        {
            parts.RemoveAt(index);
        }
        _partsByRow.Remove(row);
    }
}

/// <summary>Destroys the parts of a row with it: they aren't its children.</summary>
internal sealed class BatchedRow : ScriptBehaviour
{
    [NotCloned] public UIBatch[] Parts { get; set; } = [];

    protected override void OnDestroy()
    {
        foreach (var part in Parts)
        {
            if (part != null)
            {
                Destroy(part.gameObject);
            }
        }
    }
}
