using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;

namespace Client.Weapons;

/// <summary>An explosion. It hurts and pushes all that is near, breaks walls and sets off bombs.</summary>
public class BlastObject : ScriptBehaviour
{
    private const string Effect = "Weapons/Effects_Bomb01";
    private const float WallForceFactor = 5;

    private static readonly Collider[] s_near = new Collider[512];
    private static readonly HashSet<PlayerDefence> s_shields = [];

    /// <summary>The impulse on all objects; characters only get it from a blast that does no damage.</summary>
    public float forceNotToPlayer = 50;
    /// <summary>The speed that the same objects get, whether light or heavy.</summary>
    public float forceNotToPlayer2 = 10;

    /// <summary>The damage to each body part and each object that it reaches.</summary>
    public float hpReduce = 200;
    /// <summary>The radius.</summary>
    public float rangeHalfRaius = 3;

    /// <summary>The impulse on everything, characters included.</summary>
    public double force;
    public AudioClip? clip;

    /// <summary>Explodes by itself after it has appeared.</summary>
    public bool blastSelfAct;

    /// <summary>The fighter who gets the credit for the damage.</summary>
    [NotCloned] public PlayerRootScript? damager;

    public virtual void Blast(bool playEffect)
    {
        if (playEffect && EffectsLoader.ins is { } effects)
        {
            OneShotEffect.Show(effects.LoadBattle(Effect, instantiate: false), transform.position, Quaternion.identity);
        }
        BattleSound.PlayAt(transform.position, clip);
        var hasHurtCharacter = false;
        var count = Physics.OverlapSphereNonAlloc(transform.position, rangeHalfRaius, s_near);
        for (var i = 0; i < count; i++)
        {
            var body = s_near[i].attachedRigidbody;
            if (body == null)
            {
                DamageObject(s_near[i].gameObject);
            }
            else
            {
                hasHurtCharacter |= Hit(s_near[i], body);
            }
        }
        s_shields.Clear();
        Array.Clear(s_near, 0, count);
        // A blast that hurts no character is louder: the audio source of the fighter who caused it plays the sound, too.
        if (!hasHurtCharacter)
        {
            BattleSound.PlayOn(damager, clip, position: transform.position);
        }
    }

    protected override void Start()
    {
        FindDamager();
        if (blastSelfAct)
        {
            Blast(playEffect: true);
        }
    }

    protected void FindDamager()
    {
        if (GetComponent<TagDamagerKeeper>() is { } keeper)
        {
            damager = keeper.damager;
        }
    }

    protected void Push(Rigidbody body, float strength) =>
        body.AddExplosionForce(strength, transform.position, rangeHalfRaius, 1, ForceMode.Impulse);

    /// <summary>Breaks a piece out of its wall if the blast is strong enough.</summary>
    protected void Break(PhysicalBrokenClip wallPiece)
    {
        wallPiece.who = damager;
        wallPiece.CheckBrokenable((wallPiece.transform.position - transform.position).normalized * (hpReduce * WallForceFactor), 1, netMsg: false);
    }

    /// <summary>Damages an object that has hit points of its own.</summary>
    protected void DamageObject(GameObject target)
    {
        if (IBattleConnection.Live.IsHost && target.GetComponentFully<DamageTaker>() is { } taker && FriendlyFire.MayHurt(damager, target))
        {
            taker.TakeDamage(new(damager != null ? DamageTaker.DamageType.Player : DamageTaker.DamageType.Normal, (int)hpReduce, damager));
        }
    }

    private bool Hit(Collider collider, Rigidbody body)
    {
        var part = body.GetComponent<RigidbodiesBodyUnit>();
        var hurtsCharacter = part is not null && hpReduce > 0;
        var blast = new BlastForce(transform.position, rangeHalfRaius, forceNotToPlayer + (float)force, forceNotToPlayer2);
        if (hurtsCharacter)
        {
            DamageBodyPart(part!, body);
            Push(body, (float)force);
        }
        else
        {
            blast.Throw(body);
        }
        if (body.GetComponent<PhysicalBrokenClip>() is { } wallPiece)
        {
            wallPiece.RememberBlast(blast);
            Break(wallPiece);
        }
        if (collider.GetComponent<HittableMapObject>() is { hasBeenDestroyed: false } target)
        {
            target.Calculate((int)hpReduce, damager, default, collider.transform.position - transform.position);
        }
        DamageObject(body.gameObject);
        return hurtsCharacter;
    }

    // A shield that was up takes the whole blast for its character, also when the first part's hit breaks it.
    private void DamageBodyPart(RigidbodiesBodyUnit part, Rigidbody body)
    {
        var shield = body.transform.root.GetComponent<PlayerDefence>();
        if (shield is not null && s_shields.Contains(shield))
        {
            return;
        }
        if (shield is { isDefence: true })
        {
            s_shields.Add(shield);
            shield.BlockHit((int)hpReduce, part, body.position, body.position - transform.position);
        }
        else
        {
            part.TakeDamageWithParticle(hpReduce, transform.position, Vector3.zero, damager);
        }
    }
}
