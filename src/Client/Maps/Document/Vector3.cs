namespace Client.Maps;

public static partial class Serializable
{
    /// <summary>A point of the document. Maps lie in the plane of y (up) and z (across); x is the depth.</summary>
    public sealed class Vector3 : Record
    {
        public float x;
        public float y;
        public float z;

        public Vector3()
        {
        }

        public Vector3(float x, float y, float z) => (this.x, this.y, this.z) = (x, y, z);

        /// <summary>Returns the engine's vector, not a text, since callers know it by this name.</summary>
        public new EngineApi.Vector3 ToString() => this;

        internal void Set(Vector3 other) => (x, y, z) = (other.x, other.y, other.z);

        public static implicit operator EngineApi.Vector3(Vector3 point) => new(point.x, point.y, point.z);

        public static implicit operator Vector3(EngineApi.Vector3 point) => new(point.x, point.y, point.z);

        public static Vector3 operator +(Vector3 a, Vector3 b) => new(a.x + b.x, a.y + b.y, a.z + b.z);

        public static Vector3 operator -(Vector3 a, Vector3 b) => new(a.x - b.x, a.y - b.y, a.z - b.z);

        public static Vector3 operator -(Vector3 a) => new(-a.x, -a.y, -a.z);

        public static Vector3 operator *(Vector3 a, float factor) => new(a.x * factor, a.y * factor, a.z * factor);

        public static Vector3 operator *(float factor, Vector3 a) => a * factor;

        public static Vector3 operator /(Vector3 a, float divisor) => new(a.x / divisor, a.y / divisor, a.z / divisor);
    }
}
