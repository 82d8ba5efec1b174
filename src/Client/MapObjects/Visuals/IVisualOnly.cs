namespace Client.MapObjects;

/// <summary>A purely visual behaviour: the map editor lets it run, while the piece's other behaviours are off.</summary>
public interface IVisualOnly
{
    /// <summary>Stops its motion.</summary>
    void Freeze()
    {
    }
}
