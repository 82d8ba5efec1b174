using Client.Maps;

namespace Client.MapObjects;

/// <summary>One kind of content of a map: taken from the scene in the editor, built into it for play.</summary>
public abstract class EditorSerializeBase : ScriptBehaviour
{
    public virtual bool SerializeObject(Serializable.Map map) => true;

    public virtual bool DeSerializeObject(Serializable.Map map) => true;
}
