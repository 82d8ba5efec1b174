namespace Client.Maps;

public static partial class Serializable
{
    /// <summary>One depth of the picture and how much it moves with the camera.</summary>
    public sealed class MapLayer : SerializeBase
    {
        /// <summary>The number of the one in which fighters stand.</summary>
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
                WarnOfKind(target);
            }
        }
    }
}
