namespace Base;

/// <summary>A component that is notified when its object leaves the pool (<see cref="OnAlloc"/>) and when it returns (<see cref="OnRecycle"/>).</summary>
public abstract class GameObjectRecycleable : ScriptBehaviour
{
    public virtual void OnRecycle() { }

    public virtual void OnAlloc() { }
}
