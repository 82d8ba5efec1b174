namespace Client.Maps;

public static partial class Serializable
{
    /// <summary>A record of the document. Some kinds can be read from an object in the scene or applied to one; for all others, that does nothing.</summary>
    public abstract class SerializeBase : Record
    {
        /// <summary>Replaces missing records by new ones.</summary>
        public virtual void FillMemberDefault()
        {
        }

        /// <summary>Reads the state of an object in the scene.</summary>
        public virtual void Fill(object source)
        {
        }

        /// <summary>Applies this state to an object in the scene.</summary>
        public virtual void Emplace(object target)
        {
        }

        public virtual bool IsValid() => true;

        public static T Create<T>(object source) where T : SerializeBase, new()
        {
            var record = new T();
            record.Fill(source);
            return record;
        }

        private protected void WarnOfTypeMismatch(object other) =>
            Debug.LogWarning($"type error cast {other.GetType().Name}  to {GetType().Name}");
    }
}
