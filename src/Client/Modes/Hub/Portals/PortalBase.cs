using Client.Data;
using Client.Player;
using Client.Presentation;
using EngineApi.EventSystems;

namespace Client.Modes;

/// <summary>
/// An object in the hub that opens a screen or a scene when the player runs into it. Most throw fighters back, so that they can enter again.
/// </summary>
public abstract class PortalBase : ScriptBehaviour, IPortal
{
    protected const float MinArrivalInterval = 1;
    private const float PushSpeed = 300;

    /// <summary>Seconds after which a fighter who was thrown back has landed, even if the town's trampoline was in their way.</summary>
    private const float FlightSeconds = 2;

    /// <summary>Crates and balls are thrown out too, or they would block the way.</summary>
    private static readonly Vector3 s_ejectVelocity = new(0, 5, 9);

    /// <summary>When each fighter last arrived: a player who pushes the training dummy along arrives right behind it, and has to be let in, too.</summary>
    private readonly Dictionary<PlayerRootScript, double> _arrivals = [];

    /// <summary>False if scripts have switched the portal off; it sends them no events then.</summary>
    protected abstract bool CanWork { get; }

    /// <summary>The event for the scripts, to which _ENTER or _EXIT is added; null for none.</summary>
    protected virtual string? EventName => null;

    /// <summary>1 throws fighters to the left, -1 to the right, 0 not at all.</summary>
    protected virtual int PushSide => 0;

    public void Enter()
    {
        EventSystem.current?.SetPanelExpected();
        if (CanWork)
        {
            UISounds.Play("ui_pop");
        }
        FireEvent("_ENTER");
    }

    public void Leave() => FireEvent("_EXIT");

    /// <summary>Whether one of the portals is throwing the fighter back.</summary>
    internal static bool IsThrowing(PlayerRootScript fighter) => FindObjectsOfType<PortalBase>()
        .Any(portal => portal.PushSide != 0 && portal._arrivals.TryGetValue(fighter, out var last) && Time.time - last < FlightSeconds);

    /// <summary>Called for all fighters, not only the local player's.</summary>
    protected virtual void OnTouched(PlayerRootScript fighter)
    {
    }

    protected override void OnCollisionEnter(Collision collision)
    {
        if (FindFighter(collision) is not { } fighter)
        {
            collision.rigidbody?.AddForce(new Vector3(0, s_ejectVelocity.y, s_ejectVelocity.z * PushSide), ForceMode.VelocityChange);
            return;
        }
        if (_arrivals.TryGetValue(fighter, out var last) && Time.time - last < MinArrivalInterval)
        {
            return;
        }
        _arrivals[fighter] = Time.time;
        // While a panel is open the player can't walk. A fighter who arrives then is still flying from the last push, and must not open another panel.
        if (IsLocalPlayer(collision) && !EventSystem.hasKeyboardFocus)
        {
            Enter();
        }
        if (PushSide != 0)
        {
            fighter.rigTorso.AddForce(new Vector3(0, 0, PushSide * PushSpeed), ForceMode.VelocityChange);
        }
        OnTouched(fighter);
    }

    protected override void OnCollisionExit(Collision collision)
    {
        if (FindFighter(collision) is not null && IsLocalPlayer(collision))
        {
            Leave();
        }
    }

    private static PlayerRootScript? FindFighter(Collision collision) => collision.transform.root.GetComponent<PlayerRootScript>();

    private static bool IsLocalPlayer(Collision collision) => collision.gameObject.layer == ConstLayers.Player20;

    private void FireEvent(string suffix)
    {
        if (CanWork && EventName is { } name)
        {
            Base.Events.ins.FireLua("Misc", name + suffix);
        }
    }
}
