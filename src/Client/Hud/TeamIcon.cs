using Client.Match;
using Client.Player;

namespace Client.Hud;

/// <summary>The mark above a fighter that distinguishes friends from enemies. The local player has none.</summary>
public sealed class TeamIcon : ScriptBehaviour
{
    /// <summary>The icon for friends, then the one for enemies.</summary>
    public GameObject[] headIcons = [];

    private PlayerRootScript _fighter = null!;

    protected override void Awake() => _fighter = GetComponentInParent<PlayerRootScript>(true)!;

    protected override void Update()
    {
        var isMarked = _fighter.GetTeamId() != 0 && !_fighter.info.isNotAlive && !_fighter.IsLocalPlayer;
        var isFriend = GameMgr.ins?.Players.IsInLocalTeam(_fighter) == true;
        headIcons[0].SetActive(isMarked && isFriend);
        headIcons[1].SetActive(isMarked && !isFriend);
    }
}
