using Client.Data;
using Client.Presentation;

namespace Client.Player;

/// <summary>Plays the sounds of a character's steps, jumps and landings, and shows the dust of jumps and landings.</summary>
public sealed class MovementEffects : ScriptBehaviour
{
    /// <summary>From the middle of a lower leg down to the sole.</summary>
    private static readonly Vector3 s_sole = new(0, -0.25f, 0);

    private PlayerRootScript _owner = null!;
    private ParticleSystem? _jumpDust;
    private ParticleSystem? _landDust;

    public AudioClip[] stepSounds = [];
    public AudioClip[] jumpSounds = [];
    public AudioClip[] landSounds = [];

    private Vector3 LowerSole
    {
        get
        {
            var left = _owner.GetRigidbody(PlayerRigidbodiesRoot.Type.KL)!.transform.TransformPoint(s_sole);
            var right = _owner.GetRigidbody(PlayerRigidbodiesRoot.Type.KR)!.transform.TransformPoint(s_sole);
            return left.y < right.y ? left : right;
        }
    }

    protected override void Start()
    {
        _owner = GetComponent<PlayerRootScript>()!;
        if (!DevConfig.MemoryOrCpuUseageTypeIsTie)
        {
            _jumpDust = Find<TagPlayerJumpAshPartAni>();
            _landDust = Find<TagPlayerTerrainParticle>();
            _owner.info.Landed += OnLanded;
        }
        _owner.physics.step.Stepped += () => Play(stepSounds, 0.4f);
        _owner.Jumped += OnJumped;
    }

    private ParticleSystem? Find<T>() where T : Component
    {
        var marker = GetComponentInChildren<T>(true);
        return marker == null ? null : marker.GetComponent<ParticleSystem>();
    }

    private void OnJumped()
    {
        Play(jumpSounds, 0.8f);
        // Not where the ground was last touched: that may have been with a hand, and far away before a jump off a wall.
        Puff(_jumpDust, LowerSole, 7);
        ScreenShocker.Shake(Vector3.up * 0.01f);
    }

    private void OnLanded(Vector3 place)
    {
        Play(landSounds, 0.8f);
        Puff(_landDust, place, 10);
        ScreenShocker.Shake(Vector3.down * 0.01f);
    }

    private void Play(AudioClip[] sounds, float volume)
    {
        if (!_owner.info.isNotAlive)
        {
            BattleSound.PlayDeed(_owner, sounds, volume);
        }
    }

    private static void Puff(ParticleSystem? dust, Vector3 place, int count)
    {
        if (dust != null)
        {
            dust.transform.position = place;
            dust.Emit(count);
        }
    }
}
