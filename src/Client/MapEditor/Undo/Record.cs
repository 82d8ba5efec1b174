namespace Client.MapEditor;

/// <summary>Applies a record's state to its target; true when that changed something.</summary>
public delegate bool ApplyCallback(Record record);

/// <summary>Called when a full history drops the record, or the history is cleared.</summary>
public delegate void PurgeCallback(Record record);

/// <summary>A state of one or several objects, which undo or redo can bring back.</summary>
public sealed class Record(object target, object? state, ApplyCallback callback, PurgeCallback? purgeCallback = null)
{
    private readonly ApplyCallback _apply = callback ?? throw new ArgumentNullException(nameof(callback));

    public object Target { get; } = target;

    public object? State { get; } = state;

    public bool Apply() => _apply(this);

    public void Purge() => purgeCallback?.Invoke(this);
}
