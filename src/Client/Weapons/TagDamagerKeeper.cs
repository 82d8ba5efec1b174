using Client.Player;

namespace Client.Weapons;

/// <summary>Stores the fighter who gets the credit for the damage of what a weapon has left behind.</summary>
public sealed class TagDamagerKeeper : ScriptBehaviour
{
    public PlayerRootScript? damager;
}
