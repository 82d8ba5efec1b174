using Client.Player;

namespace Client.Weapons;

/// <summary>On what a weapon leaves behind: who is to be blamed for it.</summary>
public sealed class TagDamagerKeeper : ScriptBehaviour
{
    public PlayerRootScript? damager;
}
