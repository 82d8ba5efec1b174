namespace Client.Player;

/// <summary>The mark above a character by which one tells friends from enemies. The player here needs none, for he has his triangle.</summary>
public sealed class TeamIcon : ScriptBehaviour
{
    /// <summary>For friends, and for enemies.</summary>
    public GameObject[] headIcons = [];

    private PlayerRootScript _who = null!;

    protected override void Awake() => _who = GetComponentInParent<PlayerRootScript>(true)!;

    protected override void Update()
    {
        var isMarked = _who.GetTeamId() != 0 && !_who.info.isNotAlive && !_who.IsLocal;
        var isFriend = PlayerRootScript.self is { } self ? self.IsSameTeam(_who) : _who.GetTeamId() == 1;
        headIcons[0].SetActive(isMarked && isFriend);
        headIcons[1].SetActive(isMarked && !isFriend);
    }
}
