namespace Client.Weapons;

/// <summary>Reports when a weapon of the hub has been destroyed, so that a new one appears.</summary>
public sealed class WeaponDestroyInLogin : ScriptBehaviour
{
    public static event Action? Destroyed;

    protected override void OnDestroy() => SafeInvoker.CallAll(Destroyed);
}
