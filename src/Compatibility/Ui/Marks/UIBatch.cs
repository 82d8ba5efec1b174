namespace Client.Ui;

/// <summary>A part of a list's row that may be drawn together with the same part of the other rows.</summary>
public sealed class UIBatch : ScriptBehaviour
{
    public enum Type
    {
        ListView = 0,
        None = 1,
    }

    private Transform? _originalParent;
    private Transform? _batchParent;

    /// <summary>By <see cref="Sort"/>, the lowest first.</summary>
    public static IComparer<UIBatch> Comparer { get; } = Comparer<UIBatch>.Create(static (a, b) => a.Sort.CompareTo(b.Sort));

    /// <summary>Parts with the same tag are drawn together.</summary>
    public string BatchTag { get; set; } = "";

    /// <summary>Whether the nodes that hold the moved parts scroll with the list (ListView) or stay in place on the panel (None).</summary>
    public Type type { get; set; }

    /// <summary>The order in which the parts of different tags are drawn.</summary>
    public int Sort { get; set; }

    /// <summary>Makes the part a child of another node. On the screen it stays in place.</summary>
    public void Batch(Transform parent)
    {
        StoreParent();
        _batchParent = parent;
        transform.SetParent(parent, true);
    }

    public void DeBatch() => transform.SetParent(_originalParent, true);

    /// <summary>Moves the part as if its local position were one in its row, and makes it a child of the other node again.</summary>
    public void ReBatch()
    {
        if (_batchParent != null)
        {
            transform.SetParent(_originalParent, false);
            transform.SetParent(_batchParent, true);
        }
    }

    protected override void Awake() => StoreParent();

    /// <summary>Stores the parent before the part is first moved. For a part that starts hidden, Awake would be too late.</summary>
    private void StoreParent()
    {
        if (_originalParent == null)
        {
            _originalParent = transform.parent;
        }
    }
}

/// <summary>Marks the object that holds the rows of a list.</summary>
public sealed class UIBatchContentTag : ScriptBehaviour;
