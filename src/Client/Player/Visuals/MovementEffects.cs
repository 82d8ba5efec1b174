using Client.Data;
using Client.Presentation;

namespace Client.Player;

/// <summary>Plays the sounds of steps, jumps and landings, and shows dust at the last two. The weakest devices skip this dust and landing sounds.</summary>
public sealed class MovementEffects : ScriptBehaviour
{
    /// <summary>The vector from the middle of a lower leg down to the sole.</summary>
    private static readonly Vector3 s_soleOffset = new(0, -0.25f, 0);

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
            var left = _owner.GetRigidbody(PlayerRigidbodiesRoot.Type.KL)!.transform.TransformPoint(s_soleOffset);
            var right = _owner.GetRigidbody(PlayerRigidbodiesRoot.Type.KR)!.transform.TransformPoint(s_soleOffset);
            return left.y < right.y ? left : right;
        }
    }

    protected override void Start()
    {
        _owner = GetComponent<PlayerRootScript>()!;
        if (!DevConfig.MemoryOrCpuUseageTypeIsTie)
        {
            _jumpDust = FindParticles<TagPlayerJumpAshPartAni>();
            _landDust = FindParticles<TagPlayerTerrainParticle>();
            _owner.info.Landed += OnLanded;
        }
        _owner.physics.step.FootSetDown += () => Play(stepSounds, 0.4f);
        _owner.Jumped += OnJumped;
    }

    private ParticleSystem? FindParticles<T>() where T : Component
    {
        var marker = GetComponentInChildren<T>(true);
        return marker == null ? null : marker.GetComponent<ParticleSystem>();
    }

    private void OnJumped()
    {
        Play(jumpSounds, 0.8f);
        // Not where the ground was last touched: that may have been with a hand, and far away before a jump off a wall.
        EmitDust(_jumpDust, LowerSole, 7);
        ScreenShocker.Shake(Vector3.up * 0.01f);
    }

    private void OnLanded(Vector3 position)
    {
        Play(landSounds, 0.8f);
        EmitDust(_landDust, position, 10);
        ScreenShocker.Shake(Vector3.down * 0.01f);
    }

    private void Play(AudioClip[] sounds, float volume)
    {
        if (!_owner.info.isNotAlive)
        {
            BattleSound.PlayActionSound(_owner, sounds, volume);
        }
    }

    private static void EmitDust(ParticleSystem? dust, Vector3 position, int count)
    {
        if (dust != null)
        {
            dust.transform.position = position;
            dust.Emit(count);
        }
    }
}
