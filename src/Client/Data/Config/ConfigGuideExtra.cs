namespace Client.Data;

/// <summary>The range of angles, in degrees, at which the tutorial lets the player throw, and the target angle.</summary>
public sealed class ConfigGuideExtra : ConfigBase
{
    public int _GuideThrowAngleMin;
    public int _GuideThrowAngleMax;
    public int _GuideThrowAngleTarget;
}
