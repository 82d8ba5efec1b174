/*
 * Pulls three groups of bodies towards one center in each physics step: the characters in
 * EntityMgr, the bodies that existed at Start, and the weapons added later through
 * AddWeaponRigidbody. The pull is an explosion force with a negative sign, followed by a cut in
 * speed. Center and size are read once per step, so all groups see the same hole even while it
 * grows or moves. Characters are pulled on each client, but only the host kills them.
 */
using CharacterLoop;
using Client.Core;
using Client.MapObjects;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;

namespace Client.Weapons;

/// <summary>
/// A black hole. It attracts characters, weapons and other objects, breaks what is near it, and kills the characters who fall in. Its center is that of its
/// parent, its size is its scale.
/// </summary>
public sealed class DarkCricleObject : SceneSingleton<DarkCricleObject>
{
    /// <summary>The maximum size.</summary>
    private const float Factor = 20;
    private const int DeadlyDamage = 500;
    public float forceMultiplierToPlayer = 0.5f;
    public AudioSource? m_pAudioSource;
    public AudioClip? m_pLoopAudioClip;

    /// <summary>The weapons that have appeared after the black hole.</summary>
    private readonly List<Rigidbody> _list = [];
    private Rigidbody[] _initialBodies = [];
    private PlayerRootScript? _shooter;
    private float _volume;

    /// <summary>Raised on the host for a character within it, just before the deadly damage; for modes that count deaths.</summary>
    public static event Action<PlayerRootScript>? Swallowed;

    public Vector3 Center => (transform.parent is { } parent ? parent : transform).position;

    /// <summary>The distance from the center within which characters die.</summary>
    public float Size => Math.Clamp(transform.localScale.x, -Factor, Factor);

    /// <summary>Also attracts a weapon that has appeared after the black hole.</summary>
    public void AddWeaponRigidbody(Rigidbody? newWeapon)
    {
        if (newWeapon != null && !_list.Contains(newWeapon))
        {
            _list.Add(newWeapon);
        }
    }

    protected override void Start()
    {
        _shooter = GetComponentInParent<TagDamagerKeeper>()?.damager;
        // A snapshot: bodies created later are attracted only if they are passed to
        // AddWeaponRigidbody.
        _initialBodies = FindObjectsOfType<Rigidbody>();
        if (m_pAudioSource != null)
        {
            (m_pAudioSource.clip, m_pAudioSource.loop, m_pAudioSource.volume) = (m_pLoopAudioClip, true, 0);
            m_pAudioSource.Play();
        }
    }

    protected override void Update()
    {
        // Fades in by 0.05 a second, so the sound reaches the volume of the player's setting after
        // 20 seconds.
        _volume += Time.deltaTime * 0.05f;
        if (m_pAudioSource != null)
        {
            m_pAudioSource.volume = _volume * (Settings.ins is { } settings ? settings.soundEffect : 0);
            SoundEffectSource.PauseWithGame(m_pAudioSource);
        }
    }

    protected override void FixedUpdate()
    {
        // Scales the forces with the length of a step; at 0.02 seconds it is 0.04.
        var twoSteps = 2 * Time.fixedDeltaTime;
        var (center, size) = (Center, Size);
        foreach (var entity in EntityMgr.ins.list)
        {
            // In a network match the dead are left alone; otherwise they are still pulled.
            if (entity.controller != null && !(IBattleConnection.Live.IsNetwork && entity.controller.info.isNotAlive))
            {
                PullCharacter(entity.controller, center, size, twoSteps);
            }
        }
        foreach (var body in _initialBodies)
        {
            if (body != null && IsAttracted(body.transform.root))
            {
                PullObject(body, center, size, twoSteps);
            }
        }
        foreach (var weapon in _list)
        {
            // Entries stay in the list after their weapon is destroyed, and then compare equal to
            // null.
            if (weapon != null)
            {
                // With size 2 and steps of 0.02 seconds the force is -250 * 0.04 * 3 = -30, within
                // a radius of 56. The loss of 12% of the speed per step limits how fast weapons
                // get.
                weapon.AddExplosionForce(-250 * twoSteps * (size + 1), center, 28 * size, 0, ForceMode.Acceleration);
                weapon.velocity *= 0.88f;
            }
        }
        ScreenShocker.Shake(Random.insideUnitSphere * (size * twoSteps * 0.25f));
    }

    /// <summary>
    /// Characters have their own pull. The root is looked up in each step, so a body that has come
    /// under a character's root is skipped from then on.
    /// </summary>
    private static bool IsAttracted(Transform root) =>
        root.GetComponent<PlayerRootScript>() is null && root.GetComponent<TagIgnoreBlackHole>() is null;

    private void PullCharacter(PlayerRootScript fighter, Vector3 center, float size, float twoSteps)
    {
        var torso = fighter.rigTorso;
        var distance = Vector3.Distance(center, torso.position);
        var pull = forceMultiplierToPlayer * twoSteps;
        // Close up, a far stronger pull is added. With size 2, steps of 0.02 seconds and a
        // multiplier of 0.5 it starts at 6.42 units and has a force of -10000, against -300 for
        // the one below.
        if (distance < 3.21f * size)
        {
            torso.AddExplosionForce(-500_000 * pull, center, 500);
        }
        torso.AddExplosionForce((size + 1) * -5000 * pull, center, 28 * size);
        if (torso.drag < 1.0001f)
        {
            torso.velocity *= 0.8f;
        }
        if (distance < size && IBattleConnection.Live.IsHost)
        {
            SafeInvoker.CallAll(Swallowed, fighter);
            fighter.health.TakeDamage(_shooter, DeadlyDamage);
        }
    }

    private static void PullObject(Rigidbody body, Vector3 center, float size, float twoSteps)
    {
        var reach = 4 * size + 1;
        var strength = 1;
        // Measures to the middle of the visible mesh, not to the body's position.
        if (body.GetComponent<PhysicalBrokenClip>() is { } wallPiece && body.GetComponent<MeshRenderer>() is { } renderer
            && Vector3.Distance(center, renderer.bounds.center) < reach)
        {
            if (body.isKinematic)
            {
                wallPiece.CheckBrokenable((center - body.position).normalized * 16, 1, netMsg: false);
            }
            strength = 5;
            DisableCollider(body.GetComponent<Collider>());
        }
        // Must follow the wall piece check, which may just have broken a fixed piece loose. What
        // is still kinematic can't be moved by forces.
        if (body.isKinematic)
        {
            return;
        }
        if (body.GetComponent<MapObjectOfDestructible>() is { hasBeenDestroyed: false } destructible && Vector3.Distance(center, body.position) < reach)
        {
            destructible.Calculate(int.MaxValue, null, default, Vector3.zero);
            DisableCollider(body.GetComponent<Collider>());
        }
        // A strength of 5, for wall pieces within reach, multiplies both the force and the radius.
        body.AddExplosionForce(-250 * twoSteps * (size + 1) * strength, center, 30 * size * strength, 0, ForceMode.Acceleration);
        body.velocity *= 0.9f;
    }

    private static void DisableCollider(Collider? collider)
    {
        if (collider != null)
        {
            collider.enabled = false;
        }
    }
}
