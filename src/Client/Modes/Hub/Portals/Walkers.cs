using Client.Player;

namespace Client.Modes;

/// <summary>Makes its fighter walk to the right until a portal removes the fighter.</summary>
public abstract class Walker : ScriptBehaviour
{
    private PlayerRootScript? _fighter;

    /// <summary>Called when a fighter has reached a portal: removes the fighter if a walker of this type has led it there.</summary>
    internal static void RemoveIfLedBy<T>(PlayerRootScript fighter) where T : Walker
    {
        if (fighter.GetComponent<T>() is not null)
        {
            Destroy(fighter.gameObject);
        }
    }

    protected override void Awake() => _fighter = GetComponent<PlayerRootScript>();

    protected override void Update()
    {
        if (_fighter != null)
        {
            _fighter.Right();
        }
    }

    protected override void OnDestroy() => Base.Events.ins.FireLua("ui", "GameLoginGuide_TargetPlayerDestroy");
}

/// <summary>Makes its fighter walk until <see cref="GoGameSelector"/> removes the fighter.</summary>
public sealed class GoGameSelectAndRemove : Walker;

/// <summary>Leads to <see cref="GoHeroWay"/>.</summary>
public sealed class GoHeroWayAndRemove : Walker;

/// <summary>Makes a fighter walk to the right: the local player's by moving the on-screen stick, so that the player sees how it works.</summary>
public sealed class GoRight : ScriptBehaviour
{
    private PlayerRootScript? _fighter;

    protected override void Start()
    {
        _fighter = GetComponent<PlayerRootScript>();
        if (PlayerRootScript.IsSelf(_fighter))
        {
            JoyStick.ins?.ForceMoveX(1);
        }
    }

    protected override void Update()
    {
        if (_fighter != null && !PlayerRootScript.IsSelf(_fighter))
        {
            _fighter.Right();
        }
    }

    protected override void OnDestroy()
    {
        if (PlayerRootScript.IsSelf(_fighter))
        {
            JoyStick.ins?.StopForceX();
        }
    }
}
