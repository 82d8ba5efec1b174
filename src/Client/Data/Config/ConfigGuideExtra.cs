namespace Client.Data;

/// <summary>The angles, in degrees, that the tutorial lets the player throw at, and the one that it wants.</summary>
public sealed class ConfigGuideExtra : ConfigBase
{
    public int _GuideThrowAngleMin;
    public int _GuideThrowAngleMax;
    public int _GuideThrowAngleTarget;
}
