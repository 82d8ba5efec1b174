namespace EngineApi;

/// <summary>Where a behaviour stands in the callback lists; 0 for not at all.</summary>
internal struct CallbackSlots
{
    public int update;
    public int lateUpdate;
    public int fixedUpdate;
}
