namespace Client.MapEditor;

/// <summary>Settings of a piece besides its placement. They last as long as the piece, and aren't saved with the map.</summary>
public abstract class CustomerPropertyBase : ScriptBehaviour
{
    /// <summary>The record whose fields <see cref="UIPanelProperty2"/> shows.</summary>
    public abstract object? Record { get; }

    /// <summary>Reads the record from JSON.</summary>
    public abstract void OnDeseriazlie(string text);
}
