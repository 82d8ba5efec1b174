namespace Client.Weapons;

/// <summary>On the weapons of the home hub: tells it that one is gone, so that a new one comes.</summary>
public sealed class WeaponDestroyInLogin : ScriptBehaviour
{
    /// <summary>The hub listens while it lets weapons come back.</summary>
    public static event Action? Gone;

    protected override void OnDestroy() => Guard.CallAll(Gone);
}
