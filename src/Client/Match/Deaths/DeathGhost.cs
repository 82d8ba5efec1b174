using Client.Data;
using Client.Player;
using Client.Presentation;

namespace Client.Match;

/// <summary>Lets a ghost rise from a character who has been dead and on the ground for a second. One who has a soul gets no ghost.</summary>
public sealed class DeathGhost : ScriptBehaviour
{
    private const float GhostDelay = 1;

    private PlayerRootScript _fighter = null!;
    private bool _hasGhostRisen;

    protected override void Awake() => _fighter = GetComponent<PlayerRootScript>()!;

    protected override void Update()
    {
        if (!_fighter.info.isNotAlive)
        {
            _hasGhostRisen = false;
        }
        else if (!_hasGhostRisen && _fighter.health.timeForDeath > GhostDelay && GameMgr.ins?.Rules.Souls?.GetSoul(_fighter) is null
            && _fighter.info.timeForPlayerStanded >= GhostDelay && EffectsLoader.ins is { } effects)
        {
            _hasGhostRisen = true;
            OneShotEffect.Show(effects.LoadBattle("Effects_ghost", false), _fighter.torsoTransform.position + Vector3.up, Quaternion.identity);
        }
    }
}
