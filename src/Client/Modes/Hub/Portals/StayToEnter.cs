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
        var before = _stay;
        // Behind a panel nobody walks.
        _stay = !EventSystem.hasKeyboard && PlayerRootScript.self is { } fighter && GetComponent<Collider>()!.bounds.Contains(fighter.hipRig.position)
            ? _stay + Time.deltaTime
            : 0;
        if (before < Patience && _stay >= Patience)
        {
            GetComponent<IEntrance>()!.Enter();
        }
    }
}
