using Client.Player;
using EngineApi.EventSystems;

namespace Client.Modes;

/// <summary>Makes a trigger an entrance where many fly past: only who stays in it for a moment wants to go there.</summary>
public sealed class StayToEnter : ScriptBehaviour
{
    private const float Patience = 0.75f;

    private float _stay;

    protected override void Update()
    {
        var (gate, before) = (GetComponent<PortalBase>()!, _stay);
        var isInside = PlayerRootScript.self is { } fighter && GetComponent<Collider>()!.bounds.Contains(fighter.hipRig.position);
        // Behind a panel nobody walks.
        _stay = isInside && (before >= Patience || !EventSystem.hasKeyboard) ? before + Time.deltaTime : 0;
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
