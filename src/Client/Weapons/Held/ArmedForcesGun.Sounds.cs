using Client.Core;
using Client.Player;
using Client.Presentation;
using GunSounds;

namespace Client.Weapons;

/// <content>The weapon's sounds: single shots, or for automatic weapons one loop for a whole burst.</content>
public partial class ArmedForcesGun
{
    /// <summary>A burst continues while the pauses between its shots are at most this many times as long as usual.</summary>
    private const float MaxBurstGapFactor = 1.5f;

    /// <summary>Seconds from the start of the ready sound to its second click, which should be heard when the next shot is ready.</summary>
    private const float ReadySoundLead = 0.17f;

    public AudioClip[] soundsList = [];
    public GunSoundSetting? loopGunClip;

    /// <summary>Tells the local player that the next shot is ready.</summary>
    public AudioClip? readySound;

    /// <summary>Keeps the loop going between two shots. The game itself never sets it.</summary>
    [NotCloned] public bool canUseable;

    private GunSoundSource? _loopGunSource;
    private int _burstShotCount;

    public void PlaySoundOneShot() => BattleSound.PlayRandom(controller, soundsList, Random.Range(0.95f, 1.05f));

    /// <summary>Plays the loop for a number of shots, or with 0 until it is paused.</summary>
    public void PlaySoundMultiShot(int shotCount)
    {
        if (loopGunClip == null || controller.Alive()?.audioSource is not { } source || Settings.ins is not { } settings)
        {
            return;
        }
        _loopGunSource = _loopGunSource.Alive() ?? source.FetchComponent<GunSoundSource>();
        _loopGunSource.setting = loopGunClip;
        _loopGunSource.volume = settings.soundEffect;
        _loopGunSource.Play(shotCount, this);
    }

    public void PauseSoundMultiShot() => _loopGunSource.Alive()?.Stop();

    /// <summary>Called when the weapon leaves the hand: disables the weapon, which also ends its loop.</summary>
    public void OnDisarm() => enabled = false;

    private void PlayShotSound()
    {
        if (!enableMultiShoot)
        {
            PlaySoundOneShot();
        }
        else if (_burstShotCount++ == 0)
        {
            PlaySoundMultiShot(1);
        }
    }

    /// <param name="previousTime">The seconds since the last shot, as of the previous frame.</param>
    private void PlayReadySound(float previousTime)
    {
        var due = timeForCountDown - ReadySoundLead;
        if (previousTime <= due && timeForAttack > due && readySound != null
            && controller.Alive() is { IsLocalPlayer: true, aggress.bulletNumLeft: > 0 } player)
        {
            BattleSound.PlayOn(player, readySound);
        }
    }

    private void UpdateLoopSound()
    {
        if (!isGun || !enableMultiShoot)
        {
            return;
        }
        // No shot follows while the game is paused.
        if (Time.timeScale > 0 && (canUseable || timeForAttack < timeForCountDown * MaxBurstGapFactor))
        {
            if (_burstShotCount >= 2)
            {
                PlaySoundMultiShot(0);
            }
        }
        else if (_burstShotCount > 0)
        {
            _burstShotCount = 0;
            PauseSoundMultiShot();
        }
    }
}
