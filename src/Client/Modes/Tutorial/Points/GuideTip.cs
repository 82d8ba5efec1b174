using Client.Player;

namespace Client.Modes;

/// <summary>A sign in the level that the tutorial shows and hides.</summary>
public sealed class GuideTip : GuidePoint<GuideTip>
{
    public int tipId;

    /// <summary>Only for players without a weapon.</summary>
    public bool untilArmed;

    /// <summary>A sign that the player should see now.</summary>
    public static GuideTip? Current => All.FirstOrDefault(static tip => tip.gameObject.activeInHierarchy && tip.IsNeeded);

    protected override int Id => tipId;

    protected override string Kind => "guide tip";

    private bool IsNeeded => !untilArmed || PlayerRootScript.self is not { aggress.attachedArmed: not null };

    public static GuideTip? GetTip(int nTipId) => Find(nTipId);

    public static void ShowTip(int nTipId) => SetActive(nTipId, true);

    public static void HideTip(int nTipId) => SetActive(nTipId, false);

    protected override void Update()
    {
        var isWanted = IsNeeded;
        for (var i = 0; i < transform.childCount; i++)
        {
            transform.GetChild(i).gameObject.SetActive(isWanted);
        }
    }
}
