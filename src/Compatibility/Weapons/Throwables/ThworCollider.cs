using Client.Presentation;

namespace Client.Weapons;

/// <summary>A <see cref="ThrowCollider"/> that also plays the effect of the impact.</summary>
public sealed class ThworCollider : ThrowCollider
{
    protected override void PlayEffect() => OneShotEffect.Show(effectHit, hit_position, Quaternion.identity);
}
