using Client.Player;

namespace Client.Modes;

/// <summary>A sign in the level that is there while the lesson wants it.</summary>
public sealed class GuideTip : GuidePoint<GuideTip>
{
    public int tipId;

    /// <summary>It is for those whose hands are empty.</summary>
    public bool untilArmed;

    protected override int Id => tipId;

    protected override string Kind => "guide tip";

    public static GuideTip? GetTip(int nTipId) => Find(nTipId);

    public static void ShowTip(int nTipId) => SetActive(nTipId, true);

    public static void HideTip(int nTipId) => SetActive(nTipId, false);

    protected override void Update()
    {
        for (var i = 0; untilArmed && i < transform.childCount; i++)
        {
            transform.GetChild(i).gameObject.SetActive(PlayerRootScript.self is not { aggress.attachedArmed: not null });
        }
    }
}
