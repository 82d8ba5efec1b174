using Client.Presentation;

namespace Client.Weapons;

/// <summary>Also plays an effect at the point of impact.</summary>
public sealed class ThworCollider : ThrowCollider
{
    protected override void PlayEffect() => OneShotEffect.Show(effectHit, hit_position, Quaternion.identity);
}
