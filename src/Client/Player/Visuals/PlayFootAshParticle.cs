/*
 * Start looks up one particle system under the fighter, and each new collision moves it to the
 * contact point and emits there.
 */
namespace Client.Player;

/// <summary>Emits a puff of dust wherever the foot that it belongs to touches the ground.</summary>
public sealed class PlayFootAshParticle : ScriptBehaviour
{
    private const float SteepestGround = 70;
    private const int ParticlesPerPuff = 2;

    private PlayerRootScript? _fighter;
    private ParticleSystem? _dust;

    /// <summary>Away from the ground.</summary>
    public Vector3 up = Vector3.up;

    protected override void Start()
    {
        _fighter = GetComponentInParent<PlayerRootScript>(true);
        _dust = _fighter.Alive()?.GetComponentInChildren<TagPlayerToushTerrainAshPart>(true)?.GetComponent<ParticleSystem>();
    }

    protected override void OnCollisionEnter(Collision collision)
    {
        // The layer of the other object's root decides, so touching any limb of a character raises
        // no dust. GetContact(0) needs at least one contact.
        if (_dust == null || _fighter == null || _fighter.info.isNotAlive || collision.contactCount == 0
            || CharacterLayers.Contains(collision.transform.root.gameObject.layer))
        {
            return;
        }
        var contact = collision.GetContact(0);
        // With the default up, level floor gives 0 degrees and a vertical wall 90, which is too
        // steep.
        if (Vector3.Angle(up, contact.normal) <= SteepestGround)
        {
            _dust.transform.position = contact.point;
            _dust.Emit(ParticlesPerPuff);
        }
    }
}
