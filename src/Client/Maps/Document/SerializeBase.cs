namespace Client.Maps;

public static partial class Serializable
{
    /// <summary>A record of the document that can be taken from the scene and put into it.</summary>
    public abstract class SerializeBase
    {
        /// <summary>Replaces missing records by new ones.</summary>
        public virtual void FillMemberDefault()
        {
        }

        /// <summary>Takes over the state of an object in the scene.</summary>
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
