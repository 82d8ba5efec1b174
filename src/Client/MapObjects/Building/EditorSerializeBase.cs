using Client.Maps;

namespace Client.MapObjects;

/// <summary>Builds one kind of a map's content into a level.</summary>
public abstract class EditorSerializeBase : ScriptBehaviour
{
    /// <summary>Not used.</summary>
    public virtual bool SerializeObject(Serializable.Map map) => true;

    public virtual bool DeSerializeObject(Serializable.Map map) => true;
}
