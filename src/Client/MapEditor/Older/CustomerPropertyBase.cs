namespace Client.MapEditor;

/// <summary>What can be set on a piece beside its place. It lasts as long as the piece; documents have no room for it.</summary>
public abstract class CustomerPropertyBase : ScriptBehaviour
{
    /// <summary>The record that <see cref="UIPanelProperty2"/> works on.</summary>
    public abstract object? Record { get; }

    public abstract void OnDeseriazlie(string text);
}
