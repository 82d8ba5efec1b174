using Client.Data;

namespace Client.Player;

/// <summary>How long a player must wait after a shield before they may raise the next.</summary>
public sealed class ShieldPause
{
    private const float Default = 10;

    public float Length { get; } = ConfigLoader.ins is { } loader ? loader.GetConfig<ConfigShield>()?._ShieldCd ?? Default : Default;

    /// <summary>Seconds; 0 when the player may.</summary>
    public float Left { get; private set; }

    public void Begin() => Left = Length;

    public void End() => Left = 0;

    public void Run(float dt) => Left = Math.Max(0, Left - dt);
}
