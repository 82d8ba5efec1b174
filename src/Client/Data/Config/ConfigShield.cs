namespace Client.Data;

/// <summary>The fighters' shield: seconds between two, seconds that one lasts, and what it can take.</summary>
public sealed class ConfigShield : ConfigBase
{
    public float _ShieldCd = 10;
    public float _ShieldTime = 4;
    public int _ShieldHp = 100;
}
