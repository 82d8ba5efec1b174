using Client.Player;
using EngineApi.EventSystems;

namespace Client.Modes;

/// <summary>Makes a trigger an entrance for players who stay in it for a moment, since many only fly past.</summary>
public sealed class StayToEnter : ScriptBehaviour
{
    private const float EnterDelay = 0.75f;

    private float _secondsInside;

    protected override void Update()
    {
        var (portal, before, fighter) = (GetComponent<PortalBase>()!, _secondsInside, PlayerRootScript.self);
        var isInside = fighter != null && GetComponent<Collider>()!.bounds.Contains(fighter.hipRig.position);
        // While a panel or a text field has the keyboard, the player can't walk on: the count begins again afterwards.
        _secondsInside = !isInside || before < EnterDelay && EventSystem.hasKeyboardFocus ? 0
            // Staying doesn't count for a fighter whom another portal is just throwing in.
            : before == 0 && PortalBase.IsThrowing(fighter!) ? float.NegativeInfinity
            : before + Time.deltaTime;
        if (before < EnterDelay && _secondsInside >= EnterDelay)
        {
            portal.Enter();
        }
        else if (before >= EnterDelay && _secondsInside == 0)
        {
            portal.Leave();
        }
    }
}
