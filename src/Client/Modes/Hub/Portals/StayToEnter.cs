using Client.Player;
using EngineApi.EventSystems;

namespace Client.Modes;

/// <summary>Makes a trigger an entrance for those who stay in it for a moment, where many others fly past.</summary>
public sealed class StayToEnter : ScriptBehaviour
{
    private const float Patience = 0.75f;

    private float _stay;

    protected override void Update()
    {
        var (gate, before, fighter) = (GetComponent<PortalBase>()!, _stay, PlayerRootScript.self);
        var isInside = fighter != null && GetComponent<Collider>()!.bounds.Contains(fighter.hipRig.position);
        // While a panel is open nobody walks.
        _stay = !isInside || before < Patience && EventSystem.hasKeyboard ? 0
            // A fighter whom another portal has thrown here may lie there as long as they like.
            : before == 0 && PortalBase.Throws(fighter!) ? float.NegativeInfinity
            : before + Time.deltaTime;
        if (before < Patience && _stay >= Patience)
        {
            gate.Enter();
        }
        else if (before >= Patience && _stay == 0)
        {
            gate.Leave();
        }
    }
}
