using Client.Core;
using Client.Player;
using Client.Presentation;

namespace Client.MapObjects;

/// <summary>A projectile that disappears at its first hit, and hurts the character if it has hit one.</summary>
public sealed class ColliderPlayerDamageHolder : ScriptBehaviour
{
    private const float Lifetime = 15;

    public int damage = 10;
    public GameObject? hit_effect;

    /// <summary>One of them is played when it hits a character.</summary>
    public AudioClip[] clips = [];

    private bool _hasHit;

    protected override void Start() => this.FetchComponent<DestroyAfterTime>().time = Lifetime;

    protected override void OnCollisionEnter(Collision collision)
    {
        if (_hasHit)
        {
            return;
        }
        _hasHit = true;
        if (TouchedFighter.TryFind(collision.gameObject, out var touchedFighter))
        {
            touchedFighter.HurtWithSparks(damage, transform.position, transform.forward);
            BattleSound.PlayRandom(PlayerRootScript.self, clips, position: transform.position);
        }
        OneShotEffect.Show(hit_effect, transform.position, transform.rotation);
        Destroy(gameObject);
    }
}
