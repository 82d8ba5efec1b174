namespace Client.MapObjects;

/// <summary>Only for the eye: the map editor lets it run while all rules of the piece rest.</summary>
public interface ILook
{
    /// <summary>It stands still from now on.</summary>
    void Rest()
    {
    }
}
