namespace Client.MapObjects;

/// <summary>A chain: its first link is the fixed end, the others hang below.</summary>
public sealed class MapObjectJoint : ScriptBehaviour
{
    public MapObjectJointNode?[] mMapObjectJointNodes = [];
}
