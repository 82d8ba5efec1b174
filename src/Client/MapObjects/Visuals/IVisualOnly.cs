namespace Client.MapObjects;

/// <summary>A purely visual behavior: the map editor lets it run, while the piece's other behaviors are off.</summary>
public interface IVisualOnly
{
    /// <summary>Stops its motion, for icons and for the map editor on slow computers.</summary>
    void Freeze()
    {
    }
}
