namespace Base;

/// <summary>A component that hears when the pool hands out its object and takes it back.</summary>
public abstract class GameObjectRecycleable : ScriptBehaviour
{
    public virtual void OnRecycle() { }

    public virtual void OnAlloc() { }
}
