namespace Client.Maps;

public static partial class Serializable
{
    /// <summary>One placed piece.</summary>
    public sealed class MapObject : SerializeBase
    {
        /// <summary>The id of the piece type; in old documents its name within the theme.</summary>
        public string prefab = "";
        public Transform transform = new();

        /// <summary>1 to 60; anything else means no layer.</summary>
        public int layerIndex;

        /// <summary>Above 0, which of the piece's variants is shown.</summary>
        public int decorateIndex;

        public override void FillMemberDefault() => transform ??= new();

        public override void Emplace(object target)
        {
            if (target is GameObject placed)
            {
                transform.Emplace(placed.transform);
                placed.name = prefab;
            }
            else
            {
                WarnOfTypeMismatch(target);
            }
        }

        /// <summary>Copies all values of another record into this one.</summary>
        public void Clone(MapObject source)
        {
            prefab = source.prefab;
            transform.rotation.Set(source.transform.rotation);
            transform.position.Set(source.transform.position);
            transform.scale.Set(source.transform.scale);
            layerIndex = source.layerIndex;
            decorateIndex = source.decorateIndex;
            UnknownMembers = source.UnknownMembers;
        }
    }

    /// <summary>Where a piece is in the world, how it is turned (in degrees) and its own scale.</summary>
    public sealed class Transform : SerializeBase
    {
        public Vector3 position = new();
        public Vector3 rotation = new();
        public Vector3 scale = new(1, 1, 1);

        public override void FillMemberDefault()
        {
            position ??= new();
            scale ??= new();
            rotation ??= new();
        }

        public override void Fill(object source)
        {
            if (source is EngineApi.Transform placed)
            {
                position = placed.position;
                rotation = placed.eulerAngles;
                scale = placed.localScale;
            }
            else
            {
                WarnOfTypeMismatch(source);
            }
        }

        public override void Emplace(object target)
        {
            if (target is EngineApi.Transform placed)
            {
                placed.SetPositionAndRotation(position, Quaternion.Euler(rotation));
                placed.localScale = scale;
            }
            else
            {
                WarnOfTypeMismatch(target);
            }
        }
    }
}
