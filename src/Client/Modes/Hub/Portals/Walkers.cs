using Client.Player;

namespace Client.Modes;

/// <summary>Makes its fighter walk to the right until a portal takes him away.</summary>
public abstract class Walker : ScriptBehaviour
{
    private PlayerRootScript? _controller;

    internal static void Arrived<T>(PlayerRootScript who) where T : Walker
    {
        if (who.GetComponent<T>() is not null)
        {
            Destroy(who.gameObject);
        }
    }

    protected override void Awake() => _controller = GetComponent<PlayerRootScript>();

    protected override void Update()
    {
        if (_controller != null)
        {
            _controller.Right();
        }
    }

    protected override void OnDestroy() => Base.Events.ins.FireLua("ui", "GameLoginGuide_TargetPlayerDestroy");
}

public sealed class GoGameSelectAndRemove : Walker;

public sealed class GoHeroWayAndRemove : Walker;

/// <summary>Makes a fighter walk to the right: the player's own by his stick, so that he sees what it takes.</summary>
public sealed class GoRight : ScriptBehaviour
{
    private PlayerRootScript? _controller;

    protected override void Start()
    {
        _controller = GetComponent<PlayerRootScript>();
        if (PlayerRootScript.IsSelf(_controller))
        {
            JoyStick.ins?.ForceMoveX(1);
        }
    }

    protected override void Update()
    {
        if (_controller != null && !PlayerRootScript.IsSelf(_controller))
        {
            _controller.Right();
        }
    }

    protected override void OnDestroy()
    {
        if (PlayerRootScript.IsSelf(_controller))
        {
            JoyStick.ins?.StopForceX();
        }
    }
}
