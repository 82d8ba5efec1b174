namespace Client.Weapons;

/// <summary>The mark where a character aims. It stays hidden, for everybody would see it; guns that need a sight bring a line of their own.</summary>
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
