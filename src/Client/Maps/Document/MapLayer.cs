namespace Client.Maps;

public static partial class Serializable
{
    /// <summary>One layer of a map, with its parallax factors: how much it seems to move when the camera does.</summary>
    public sealed class MapLayer : SerializeBase
    {
        /// <summary>The usual layer of the ground. All layers from 21 to 40 lie in the plane of the fighters.</summary>
        public const int Ground = 21;
        public const int Last = 60;

        /// <summary>1 to 60.</summary>
        public int layerIndex = 1;
        public float moveFactorX = 1;
        public float moveFactorY = 1;

        public override void Emplace(object target)
        {
            if (target is GameObject layer)
            {
                layer.name = layerIndex.ToString(System.Globalization.CultureInfo.InvariantCulture);
            }
            else
            {
                WarnOfTypeMismatch(target);
            }
        }
    }
}
