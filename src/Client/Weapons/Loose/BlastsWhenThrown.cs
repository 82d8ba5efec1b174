using Client.Core;
using Client.Presentation;

namespace Client.Weapons;

/// <summary>Lets a loose weapon explode at the first object that it touches after a throw, except the thrower.</summary>
public sealed class BlastsWhenThrown : ScriptBehaviour
{
    public GameObject? blast;

    /// <summary>Burns only in flight.</summary>
    public GameObject? fuse;

    private WeaponArmer _weapon = null!;

    protected override void Awake() => _weapon = GetComponent<WeaponArmer>()!;

    protected override void Update() => fuse.Alive()?.SetActive(_weapon.who != null);

    protected override void OnCollisionEnter(Collision collision)
    {
        if (_weapon.who == null || collision.transform.root == _weapon.who.transform)
        {
            return;
        }
        if (OneShotEffect.Show(blast, transform.position, Quaternion.identity) is { } explosion)
        {
            explosion.FetchComponent<TagDamagerKeeper>().damager = _weapon.who;
        }
        _weapon.who = null;
        Destroy(gameObject);
    }
}
