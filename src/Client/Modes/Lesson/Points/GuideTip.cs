namespace Client.Modes;

/// <summary>A sign in the level that is there while the lesson wants it.</summary>
public sealed class GuideTip : GuidePoint<GuideTip>
{
    public int tipId;

    protected override int Id => tipId;

    protected override string Kind => "guide tip";

    public static GuideTip? GetTip(int nTipId) => Find(nTipId);

    public static void ShowTip(int nTipId) => SetActive(nTipId, true);

    public static void HideTip(int nTipId) => SetActive(nTipId, false);
}
