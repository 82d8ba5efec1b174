namespace Client.Data;

/// <summary>The fighters' shield: its cooldown and duration in seconds, and its hit points.</summary>
public sealed class ConfigShield : ConfigBase
{
    public float _ShieldCd = 10;
    public float _ShieldTime = 4;
    public int _ShieldHp = 100;
}
