using Client.Core;
using Client.Player;

namespace Client.Hud;

/// <summary>The players in the lobby of a custom room, or in the introduction before a match.</summary>
public sealed class RoomMemberList : SceneSingleton<RoomMemberList>
{
    private readonly List<RoomPersonInfo> _rows = [];

    public GameObject row = null!;

    public void Show(IReadOnlyList<PlayerRootScript> members)
    {
        while (_rows.Count < members.Count)
        {
            _rows.Add(Instantiate(row, transform, false).GetComponent<RoomPersonInfo>()!);
        }
        for (var i = 0; i < _rows.Count; i++)
        {
            _rows[i].gameObject.SetActive(i < members.Count);
            if (i < members.Count)
            {
                _rows[i].SetData(members[i]);
            }
        }
    }

    // This also updates the list.
    protected override void Start() => UIRankList.ins?.Sync();
}
