using Client.Presentation;

namespace Client.Weapons;

/// <summary>The same with an effect where it hits.</summary>
public sealed class ThworCollider : ThrowCollider
{
    protected override void PlayEffect() => OneShotEffect.Show(effectHit, hit_position, Quaternion.identity);
}
