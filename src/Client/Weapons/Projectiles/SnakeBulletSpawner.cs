using Client.MapObjects;
using Client.Player;

namespace Client.Weapons;

/// <summary>Turns a shot into a snake, which doesn't bite its shooter.</summary>
public sealed class SnakeBulletSpawner : ScriptBehaviour
{
    public SnakeSpawnType type = SnakeSpawnType.Normal;

    [NotCloned] public PlayerRootScript? ownner;

    protected override void Start()
    {
        Snakes.Spawn(type, transform.position, transform.forward, ownner);
        Destroy(gameObject);
    }
}
