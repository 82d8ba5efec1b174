using Client.Multiplayer;
using Client.Player;

namespace Client.MapObjects;

/// <summary>The explosion of one of the boss's bombs: when it appears, it hurts characters next to it.</summary>
public sealed class Boss3BoomBlastObject : ScriptBehaviour
{
    private const float Reach = 1;
    private const int Damage = 50;

    protected override void Start()
    {
        if (!IBattleConnection.Live.IsNetwork || !IBattleConnection.Live.IsHost)
        {
            return;
        }
        foreach (var fighter in FindObjectsOfType<PlayerRootScript>())
        {
            if (!fighter.info.isNotAlive && Vector3.Distance(fighter.hip.transform.position, transform.position) <= Reach)
            {
                fighter.GetComponent<PlayerHealth>()?.TakeDamage(null, Damage);
            }
        }
    }
}
