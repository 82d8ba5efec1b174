using Client.Maps;

namespace Client.MapObjects;

/// <summary>One kind of a map's content: saved from the editor's scene into the map document, and built from it into a level.</summary>
public abstract class EditorSerializeBase : ScriptBehaviour
{
    public virtual bool SerializeObject(Serializable.Map map) => true;

    public virtual bool DeSerializeObject(Serializable.Map map) => true;
}
