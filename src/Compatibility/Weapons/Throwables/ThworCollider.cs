using Client.Presentation;

namespace Client.Weapons;

/// <summary>A <see cref="ThrowCollider"/> that also plays an effect at the point of impact.</summary>
public sealed class ThworCollider : ThrowCollider
{
    protected override void PlayEffect() => OneShotEffect.Show(effectHit, hit_position, Quaternion.identity);
}
