namespace Client.Ui;

/// <summary>Fills the cells of a <see cref="LoopScrollRect"/>.</summary>
public abstract class LoopScrollDataSource
{
    public abstract void ProvideData(Transform transform, int idx);
}

/// <summary>Sends each cell the index of its entry in the message "ScrollCellIndex", then calls the callback.</summary>
public sealed class LoopScrollSendIndexSource : LoopScrollDataSource
{
    public static LoopScrollSendIndexSource Instance { get; } = new();

    /// <summary>Called for each cell that is filled, with the index of its entry.</summary>
    public Action<Transform, int>? ScrollToTextEvent { get; set; }

    public void SetCallBack(Action<Transform, int>? callback) => ScrollToTextEvent = callback;

    public override void ProvideData(Transform transform, int idx)
    {
        transform.gameObject.SendMessage("ScrollCellIndex", idx, SendMessageOptions.DontRequireReceiver);
        ScrollToTextEvent?.Invoke(transform, idx);
    }
}

/// <summary>Sends each cell its entry in the message "ScrollCellContent".</summary>
internal sealed class LoopScrollArraySource(object?[] entries) : LoopScrollDataSource
{
    public override void ProvideData(Transform transform, int idx) =>
        transform.gameObject.SendMessage(
            "ScrollCellContent", idx >= 0 && idx < entries.Length ? entries[idx] : null, SendMessageOptions.DontRequireReceiver);
}
