using Client.Core;
using Client.Player;

namespace Client.Modes;

/// <summary>Leads to the choice of games.</summary>
public sealed class GoGameSelector : PortalBase
{
    public static bool canwork { get; set; } = true;

    protected override bool CanWork => canwork;

    protected override string EventName => "GAME_LOGIN_GAME_SELECTOR";

    protected override int PushSide => -1;

    /// <summary>Removes a fighter whom a <see cref="Walker"/> component has made walk here.</summary>
    protected override void OnTouched(PlayerRootScript fighter) => Walker.RemoveIfLedBy<GoGameSelectAndRemove>(fighter);
}

/// <summary>Leads straight into a match. Scripts choose which.</summary>
public sealed class GoHeroWay : PortalBase
{
    public static bool canwork { get; set; } = true;

    protected override bool CanWork => canwork;

    protected override string EventName => "GAME_LOGIN_HERO_WAY";

    protected override int PushSide => 1;

    protected override void OnTouched(PlayerRootScript fighter) => Walker.RemoveIfLedBy<GoHeroWayAndRemove>(fighter);
}

/// <summary>Leads to the workshop.</summary>
public sealed class GoMapEditorEntry : PortalBase
{
    public static bool canwork { get; set; } = true;

    /// <summary>The opposite of <see cref="canwork"/>, by the name that older scripts use.</summary>
    public static bool _function_disenable
    {
        get => !canwork;
        set => canwork = !value;
    }

    protected override bool CanWork => canwork;

    protected override string EventName => "GAME_LOGIN_MAP_EDITOR";

    /// <summary>Puts the fighter upright on the spot, without any speed.</summary>
    protected override void OnTouched(PlayerRootScript fighter) => fighter.FetchComponent<RestPose>().StandUp();
}

/// <summary>Only says that it isn't open yet: friends in the same network play through a server instead (<c>./serve</c>).</summary>
public sealed class GoLanGame : PortalBase
{
    private double _lastNoticeAt = double.NegativeInfinity;

    public static bool canwork { get; set; } = true;

    protected override bool CanWork => canwork;

    protected override int PushSide => canwork ? 1 : 0;

    protected override void OnTouched(PlayerRootScript fighter)
    {
        // One notice is enough when several fighters arrive together.
        if (canwork && Time.time - _lastNoticeAt >= MinArrivalInterval)
        {
            _lastNoticeAt = Time.time;
            UIPopMsg.Show("尚未开放此功能");
        }
    }
}
