using Client.MapObjects;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;

namespace Client.Weapons;

/// <summary>Sticks to a character that was hit, and hurts them when it is destroyed.</summary>
public sealed class TakeDamageWhenDestroy : ScriptBehaviour
{
    /// <summary>The damage.</summary>
    public int how;

    /// <summary>The effect and the sounds of its end.</summary>
    public GameObject? effectDestroy;
    public AudioClip[] AudioClipList = [];

    private PlayerRootScript? _victim;
    private PlayerRootScript? _owner;
    private RigidbodiesBodyUnit? _bodyPart;

    /// <summary>Without a body part it hurts the character as a whole.</summary>
    public void Init(PlayerRootScript victim, PlayerRootScript? owner, RigidbodiesBodyUnit? bodyPart) =>
        (this._victim, this._owner, this._bodyPart) = (victim, owner, bodyPart);

    protected override void OnDestroy()
    {
        // No damage when the scene is unloaded, or when the object shrinks because the level has ended.
        if (gameObject.scene is not { isLoaded: true } || GetComponent<ShrinkWithTime>() is not null)
        {
            return;
        }
        if (_victim != null)
        {
            Hurt(_victim);
        }
        if (!IMatch.IsOver && OneShotEffect.Show(effectDestroy, transform.position, transform.rotation) is not null)
        {
            BattleSound.PlayRandom(PlayerRootScript.self, AudioClipList, position: transform.position);
        }
    }

    private void Hurt(PlayerRootScript victim)
    {
        if (_bodyPart == null)
        {
            victim.GetComponent<PlayerHealth>()?.TakeDamage(_owner, how);
        }
        else if (!_bodyPart.thisIsWeapon)
        {
            if (victim.playerDefence.isDefence)
            {
                victim.playerDefence.BlockHit(how, _bodyPart, transform.position, transform.forward);
            }
            else
            {
                _bodyPart.Hurt(how, transform.position, transform.forward, _owner);
            }
        }
    }
}
