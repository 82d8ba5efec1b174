namespace Client.Maps;

public static partial class Serializable
{
    /// <summary>The edges of a race; left is the larger z.</summary>
    public sealed class MapParkour : SerializeBase
    {
        public float edgebox_left;
        public float edgebox_right;
        public float edgebox_down;
        public float edgebox_up;

        public LevelEdges Edges => new(edgebox_right, edgebox_left, edgebox_down, edgebox_up);
    }

    /// <summary>The edges of a big map; left is the larger z.</summary>
    public sealed class MapExpansion : SerializeBase
    {
        public float edgebox_left;
        public float edgebox_right;
        public float edgebox_up;
        public float edgebox_down;
        /// <summary>Written as 1. A map is big if it has this record, whatever the number.</summary>
        public int bigMap;

        public LevelEdges Edges => new(edgebox_right, edgebox_left, edgebox_down, edgebox_up);

        public void SetEdgeBox(float left, float right, float up, float down)
        {
            edgebox_left = left;
            edgebox_right = right;
            edgebox_up = up;
            edgebox_down = down;
        }
    }
}
