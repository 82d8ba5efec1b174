namespace Client.Weapons;

/// <summary>A character's crosshair. It stays hidden, since it would be visible to all players; guns that need one have their own aiming line.</summary>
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
