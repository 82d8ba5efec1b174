namespace Client.Maps;

public static partial class Serializable
{
    /// <summary>World positions, in the document's own <see cref="Vector3"/> type, that are applied to markers in the scene.</summary>
    public abstract class PointList : SerializeBase
    {
        public List<Vector3> points = [];

        public override void Fill(object source)
        {
            if (source is IEnumerable<EngineApi.Vector3> positions)
            {
                points = [.. positions];
            }
            else
            {
                WarnOfTypeMismatch(source);
            }
        }

        public override void Emplace(object target)
        {
            if (target is IEnumerable<EngineApi.Transform> markers)
            {
                foreach (var (marker, point) in markers.Zip(points))
                {
                    marker.position = point;
                }
            }
            else
            {
                WarnOfTypeMismatch(target);
            }
        }
    }

    /// <summary>The players' start points.</summary>
    public sealed class SpawnPoints : PointList
    {
        public const int SPAWN_POINT_COUNT = 4;

        public override bool IsValid() => points.Count == SPAWN_POINT_COUNT;
    }

    /// <summary>Not used: the points where players are revived in a race are pieces of the map.</summary>
    public sealed class RevivePoints : PointList
    {
        public override bool IsValid() => points.Count > 0;
    }
}
