/*
 * Checks a dead character in each frame and shows the ghost above the torso once per death, as
 * soon as all the conditions hold together.
 */
using Client.Data;
using Client.Match;
using Client.Presentation;

namespace Client.Player;

/// <summary>Lets a ghost rise from a dead character once he lies still.</summary>
public sealed class DeathGhost : ScriptBehaviour
{
    /// <summary>
    /// In seconds; both the time since death and timeForPlayerStanded have to reach it.
    /// </summary>
    private const float Rest = 1;

    private PlayerRootScript _player = null!;
    private bool _hasDieSoulEffectPlayed;

    protected override void Awake() => _player = GetComponent<PlayerRootScript>()!;

    protected override void Update()
    {
        if (!_player.info.isNotAlive)
        {
            // Life rearms the effect, so a revived character gets another ghost at the next death.
            _hasDieSoulEffectPlayed = false;
        }
        else if (!_hasDieSoulEffectPlayed && _player.health.timeForDeath > Rest && ISouls.Live?.SoulOf(_player) is null
            && _player.info.timeForPlayerStanded >= Rest && EffectsLoader.ins is { } effects)
        {
            _hasDieSoulEffectPlayed = true;
            OneShotEffect.Show(effects.LoadBattle("Effects_ghost", false), _player.torsoTransform.position + Vector3.up, Quaternion.identity);
        }
    }
}
