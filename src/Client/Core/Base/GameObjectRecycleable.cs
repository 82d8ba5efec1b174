namespace Base;

/// <summary>A component that is notified when its object leaves the pool and when it returns.</summary>
public abstract class GameObjectRecycleable : ScriptBehaviour
{
    public virtual void OnRecycle() { }

    public virtual void OnAlloc() { }
}
