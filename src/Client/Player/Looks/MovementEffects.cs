/*
 * Answers a character's steps, jumps and landings with sounds, and the last two also with dust and
 * a slight shake of the screen. Start finds the character on the same object and subscribes to its
 * events, which drive everything afterwards.
 */
using Client.Data;
using Client.Presentation;

namespace Client.Player;

/// <summary>What one hears of a character's steps, jumps and landings, and the dust of the last two.</summary>
public sealed class MovementEffects : ScriptBehaviour
{
    private PlayerRootScript _owner = null!;
    private ParticleSystem? _jumpDust;
    private ParticleSystem? _landDust;

    public AudioClip[] stepSounds = [];
    public AudioClip[] jumpSounds = [];
    public AudioClip[] landSounds = [];

    protected override void Start()
    {
        _owner = GetComponent<PlayerRootScript>()!;
        // While this setting is on, both dust fields stay null and Puff skips them; sounds and
        // shaking remain.
        if (!DevConfig.MemoryOrCpuUseageTypeIsTie)
        {
            _jumpDust = Find<TagPlayerJumpAshPartAni>();
            _landDust = Find<TagPlayerTerrainParticle>();
        }
        _owner.physics.step.Stepped += () => Play(stepSounds, 0.4f);
        _owner.Jumped += OnJumped;
        _owner.info.Landed += OnLanded;
    }

    private ParticleSystem? Find<T>() where T : Component
    {
        // The argument true includes inactive children in the search.
        var marker = GetComponentInChildren<T>(true);
        return marker == null ? null : marker.GetComponent<ParticleSystem>();
    }

    private void OnJumped()
    {
        Play(jumpSounds, 0.8f);
        // Jumped passes no position, so the dust takes landPosition; Landed brings its own.
        Puff(_jumpDust, _owner.info.landPosition, 7);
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
        // Mutes only the sounds of characters who aren't alive: dust and shaking don't depend on
        // this check.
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
