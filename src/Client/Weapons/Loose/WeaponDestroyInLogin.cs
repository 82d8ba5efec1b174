namespace Client.Weapons;

/// <summary>On the weapons of the town: reports that one is gone, so that a new one appears.</summary>
public sealed class WeaponDestroyInLogin : ScriptBehaviour
{
    /// <summary>Raised when such a weapon is gone.</summary>
    public static event Action? Destroyed;

    protected override void OnDestroy() => Guard.CallAll(Destroyed);
}
