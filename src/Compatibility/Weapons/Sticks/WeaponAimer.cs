namespace Client.Weapons;

/// <summary>A character's crosshair. It stays hidden, since everybody would see it; guns that need one have an aiming line of their own.</summary>
public sealed class WeaponAimer : ScriptBehaviour
{
    public void SetVisible(bool visible) { }

    protected override void Awake()
    {
        if (GetComponent<SpriteRenderer>() is { } sp)
        {
            sp.enabled = false;
        }
    }
}
