using Client.Player;

namespace Client.Weapons;

/// <summary>On what a weapon leaves behind: the fighter who gets the credit for its damage.</summary>
public sealed class TagDamagerKeeper : ScriptBehaviour
{
    public PlayerRootScript? damager;
}
