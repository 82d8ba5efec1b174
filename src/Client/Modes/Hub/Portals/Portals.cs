using Client.Core;
using Client.Player;
using EngineApi.EventSystems;

namespace Client.Modes;

/// <summary>Leads to the choice of games.</summary>
public sealed class GoGameSelector : PortalBase
{
    public static bool canwork { get; set; } = true;

    protected override bool CanWork => canwork;

    protected override string EventName => "GAME_LOGIN_GAME_SELECTOR";

    protected override int PushSide => -1;

    protected override void OnTouched(PlayerRootScript fighter) => Walker.Arrived<GoGameSelectAndRemove>(fighter);
}

/// <summary>Leads to the hero's way.</summary>
public sealed class GoHeroWay : PortalBase
{
    public static bool canwork { get; set; } = true;

    protected override bool CanWork => canwork;

    protected override string EventName => "GAME_LOGIN_HERO_WAY";

    protected override int PushSide => 1;

    protected override void OnTouched(PlayerRootScript fighter) => Walker.Arrived<GoHeroWayAndRemove>(fighter);
}

/// <summary>Leads to the workshop.</summary>
public sealed class GoMapEditorEntry : PortalBase
{
    /// <summary>Above its floor.</summary>
    private const float Height = 3;

    private float _stay;

    /// <summary>Seconds that one has to stand on it: where many fly past, only who stays wants to go. With 0 a touch is enough.</summary>
    public float patience;

    public static bool canwork { get; set; } = true;

    /// <summary>The same the other way round, as older scripts say it.</summary>
    public static bool _function_disenable
    {
        get => !canwork;
        set => canwork = !value;
    }

    protected override bool CanWork => canwork;

    protected override string EventName => "GAME_LOGIN_MAP_EDITOR";

    protected override bool OpensAtOnce => patience == 0;

    /// <summary>The fighter stands straight in the door.</summary>
    protected override void OnTouched(PlayerRootScript fighter)
    {
        if (OpensAtOnce)
        {
            fighter.FetchComponent<RestPose>().StandUp();
        }
    }

    protected override void Update()
    {
        if (OpensAtOnce || EventSystem.hasKeyboard || PlayerRootScript.self is not { info.isNotAlive: false } fighter || !IsOnFloor(fighter.hipRig.position))
        {
            _stay = 0;
            return;
        }
        var before = _stay;
        _stay += Time.deltaTime;
        if (before < patience && _stay >= patience)
        {
            Enter();
            fighter.FetchComponent<RestPose>().StandUp();
        }
    }

    private bool IsOnFloor(Vector3 hip)
    {
        var floor = GetComponent<Collider>()!.bounds;
        return hip.z > floor.min.z && hip.z < floor.max.z && hip.y > floor.max.y && hip.y < floor.max.y + Height;
    }
}

/// <summary>A door that isn't open yet.</summary>
public sealed class GoLanGame : PortalBase
{
    public static bool canwork { get; set; } = true;

    protected override bool CanWork => canwork;

    protected override int PushSide => canwork ? 1 : 0;

    protected override void OnTouched(PlayerRootScript fighter)
    {
        if (canwork)
        {
            UIPopMsg.Show("尚未开放此功能");
        }
    }
}
