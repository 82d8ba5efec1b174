namespace EngineApi;

/// <summary>The colliders that a query finds.</summary>
internal readonly struct QueryFilter(int layerMask, QueryTriggerInteraction triggers)
{
    private readonly bool _seesTriggers = triggers == QueryTriggerInteraction.UseGlobal
        ? Physics.queriesHitTriggers
        : triggers == QueryTriggerInteraction.Collide;

    public bool Sees(Collider collider) =>
        (layerMask >> collider.gameObject.layer & 1) != 0 && (_seesTriggers || !collider.isTrigger);
}
