/*
 * Applies an explosion to what is found around the object, either when other code calls Blast or
 * by a timer. Start arms the timer if blastSelfAct is set, and FixedUpdate calls Blast when the
 * delay is over. Blast passes hits on character layers to HitCharacter and the others to
 * HitObject. The set of characters hit and the sound flag are static, so all explosions share
 * them.
 */
using Client.Data;
using Client.MapObjects;
using Client.Player;

namespace Client.Weapons;

/// <summary>An explosion that hurts each character once, and can spare its owner and their team.</summary>
public sealed class BlastObjectExtra : BlastObject
{
    /// <summary>
    /// Roots of the characters that the current blast has reached. Blast empties it after its loop,
    /// or the next explosion would spare them.
    /// </summary>
    private static readonly HashSet<Transform> s_hitCharacters = [];

    /// <summary>Whether an explosion was heard since the latest one appeared. Further ones are then silent, except on devices of the lowest class.</summary>
    private static bool s_hasPlayedSoundEffect;

    public LayerMask searchUnitLayerMask = CharacterLayers.MaskWithObjects;
    public bool isIgnoreSelf;
    public bool isIgnoreTeammate;

    /// <summary>Whether this object is destroyed after its explosion.</summary>
    public bool isAutomaticDestroy;

    /// <summary>Seconds from the start to the blast.</summary>
    public float delayExplosionTime = 1;

    private double _startTime;
    private bool _isWaiting;

    public override void Blast(bool playEffect)
    {
        using var near = PhysicsCommon.FindNearby(transform.position, rangeHalfRaius, searchUnitLayerMask);
        foreach (var hit in near.Hits)
        {
            var target = hit.transform!.gameObject;
            if (CharacterLayers.Contains(target.layer))
            {
                HitCharacter(target, hit.normal);
            }
            else
            {
                HitObject(target);
            }
        }
        s_hitCharacters.Clear();
        if (!s_hasPlayedSoundEffect || DevConfig.MemoryOrCpuUseageTypeIsTie)
        {
            s_hasPlayedSoundEffect = true;
            BattleSound.PlayAt(transform.position, clip);
        }
        if (isAutomaticDestroy)
        {
            Destroy(gameObject);
        }
    }

    protected override void Start()
    {
        FindDamager();
        _isWaiting = blastSelfAct;
        _startTime = Time.fixedTime;
        s_hasPlayedSoundEffect = false;
    }

    protected override void FixedUpdate()
    {
        // With a start at 5 and a delay of 1, this is the first physics step later than 6.
        if (_isWaiting && Time.fixedTime > _startTime + delayExplosionTime)
        {
            // Cleared first, so that an object that outlives its blast isn't set off by the timer
            // again.
            _isWaiting = false;
            Blast(false);
        }
    }

    private void HitCharacter(GameObject body, Vector3 normal)
    {
        var root = body.transform.root;
        // The parent is tested before the root is added, so that a collider outside the holder
        // doesn't use up the character's only hit.
        if (body.transform.parent is not { name: PlayerRigidbodiesRoot.HolderName } || !s_hitCharacters.Add(root))
        {
            return;
        }
        var fighter = root.GetComponent<PlayerRootScript>();
        // Without a fighter or a body part there is nothing to hurt, and the root body is only
        // pushed.
        if (fighter == null || body.GetComponent<RigidbodiesBodyUnit>() is not { } part)
        {
            if (root.GetComponent<Rigidbody>() is { } rootBody)
            {
                Push(rootBody, forceNotToPlayer);
            }
            return;
        }
        // Spared characters get neither damage nor a push.
        if (IsImmune(fighter))
        {
            return;
        }
        var shield = root.GetComponent<PlayerDefence>();
        if (shield is { isDefence: true })
        {
            // The cast drops the fraction: 12.7 becomes 12.
            shield.BlockHit((int)hpReduce, part, transform.position, -normal);
        }
        else
        {
            part.Hurt(hpReduce, transform.position, -normal, damager);
        }
        // A shield doesn't prevent the push.
        Push(fighter.rigTorso, (float)force);
    }

    /// <summary>
    /// Without a known damager, nobody counts as a teammate.
    /// </summary>
    private bool IsImmune(PlayerRootScript fighter) =>
        isIgnoreSelf && fighter == damager
        || isIgnoreTeammate && damager != null && damager.IsSameTeam(fighter);

    /// <summary>
    /// Only the first matching kind of damage applies, but an object with a rigidbody is pushed in
    /// each case.
    /// </summary>
    private void HitObject(GameObject target)
    {
        if (target.GetComponent<PhysicalBrokenClip>() is { } wallPiece)
        {
            Break(wallPiece);
        }
        else if (target.GetComponent<HittableMapObject>() is { } hittable)
        {
            hittable.Calculate((int)hpReduce, damager, default, transform.forward);
        }
        else
        {
            DamageObject(target);
        }
        if (target.GetComponent<Rigidbody>() is { } body)
        {
            Push(body, forceNotToPlayer);
        }
    }
}
