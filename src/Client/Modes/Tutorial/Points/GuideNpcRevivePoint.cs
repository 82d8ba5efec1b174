namespace Client.Modes;

/// <summary>Where a character of the tutorial appears.</summary>
public sealed class GuideNpcRevivePoint : GuidePoint<GuideNpcRevivePoint>
{
    public int pointId;

    protected override int Id => pointId;

    protected override string Kind => "npc revive point";

    public static GuideNpcRevivePoint? GetPoint(int pointId) => Find(pointId);
}
