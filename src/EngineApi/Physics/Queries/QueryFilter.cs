/*
 * Tells queries whether to report a collider, by its layer and trigger flag.
 */
namespace EngineApi;

/// <summary>The colliders that a query finds.</summary>
internal readonly struct QueryFilter(int layerMask, QueryTriggerInteraction triggers)
{
    private readonly bool _includesTriggers = triggers == QueryTriggerInteraction.UseGlobal
        ? Physics.queriesHitTriggers
        : triggers == QueryTriggerInteraction.Collide;

    /// <summary>
    /// Bit n of the mask stands for layer n: 8 lets only layer 3 through.
    /// </summary>
    public bool Includes(Collider collider) =>
        (layerMask >> collider.gameObject.layer & 1) != 0 && (_includesTriggers || !collider.isTrigger);
}
