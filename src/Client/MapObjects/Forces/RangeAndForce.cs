namespace Client.MapObjects;

/// <summary>How strongly an attractor pulls within a distance.</summary>
[Serializable]
public sealed class RangeAndForce
{
    public float range;
    public float force;
}
