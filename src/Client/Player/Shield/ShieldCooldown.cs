using Client.Data;

namespace Client.Player;

/// <summary>The cooldown before a player can raise the next shield.</summary>
public sealed class ShieldCooldown
{
    /// <summary>Seconds, if the configuration has no other number.</summary>
    private const float Default = 10;

    public float Length { get; } = ConfigLoader.ins is { } loader ? loader.GetConfig<ConfigShield>()?._ShieldCd ?? Default : Default;

    /// <summary>Seconds until the player can raise a shield; 0 when they can.</summary>
    public float Remaining { get; private set; }

    public void Start() => Remaining = Length;

    public void End() => Remaining = 0;

    public void Run(float dt) => Remaining = Math.Max(0, Remaining - dt);
}
