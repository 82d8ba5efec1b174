using Client.Core;
using Client.Data;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Wire.Battle;

namespace Client.MapObjects;

/// <summary>The numbers are sent to other clients.</summary>
public enum SnakeSpawnType
{
    Normal = 1,
    Small = 2,
}

/// <summary>Adds snakes to the level on all clients. Only the host decides when.</summary>
public static class Snakes
{
    /// <summary>The maximum number of snakes that the host adds to a level: nobody could survive more.</summary>
    private const int MaxSnakes = 12;

    private static int Count => Object.FindObjectsOfType<SnakeRobotController>().Length;

    public static void Spawn(SnakeSpawnType kind, Vector3 position, Vector3 direction, PlayerRootScript? owner = null)
    {
        if (IBattleConnection.Live.IsHost && MultiPlayerMgr.ins is { } manager && Count < MaxSnakes)
        {
            // Snakes can't move in depth: two that stand behind each other would push each other apart without end.
            position.x = 0;
            var snake = new SpawnSnake(
                manager.AutoGenSpawnIdBaseOnThisMap(), (int)kind, new(position), new(direction), owner?.info.luuid ?? 0, owner?.info.id_in_room ?? 0);
            IBattleConnection.Live.Send(snake);
            Add(snake, owner);
        }
    }

    internal static void Register(MessageRouter<MultiPlayerMgr> router)
    {
        router.OnLevelMessage<SpawnSnake>(HandleSpawn);
        SpawnLog.ReplayRouter.On<SpawnSnake>(HandleSpawn);
        router.On<SnakeTarget>(static (_, state) => Find(state.Id)?.ApplyHostState(state.Target, state.Head.Value));
    }

    private static void HandleSpawn(MultiPlayerMgr manager, SpawnSnake snake)
    {
        if (!manager.LateJoin.IsMessageOutdated && Find(snake.Id) is null)
        {
            // Keeps this client from assigning the same id if it becomes the host.
            manager.CheckAutoGenSpawnIdBaseOnThisMap(snake.Id);
            Add(snake, manager.GetSyncPlayer(snake.OwnerSeat)?.GetComponent<PlayerRootScript>());
        }
    }

    private static SnakeRobotController? Find(int id) => Array.Find(Object.FindObjectsOfType<SnakeRobotController>(), snake => snake.id == id);

    private static void Add(SpawnSnake snake, PlayerRootScript? owner)
    {
        var name = (SnakeSpawnType)snake.Kind switch
        {
            SnakeSpawnType.Normal => "Snake",
            SnakeSpawnType.Small => "SmallSnake",
            _ => null,
        };
        // Snakes may live a little longer here than on the host, so that there can be more for a while.
        if (name is null || Count >= 2 * MaxSnakes || OldResLoader.ins?.Load($"Templates/Game/{name}") is not { } template)
        {
            Debug.LogWarning($"No snake of kind {snake.Kind} added: the kind is unknown, its template is missing, or there are too many already.");
            return;
        }
        var facing = (Vector3)snake.Direction.Value;
        var turn = facing == Vector3.zero ? Quaternion.identity : Quaternion.LookRotation(facing);
        var spawned = Object.Instantiate(template, snake.Position.Value, turn);
        spawned.SetActive(true);
        spawned.FetchComponent<DestroyWhenSceneChanged>();
        var controller = spawned.GetComponent<SnakeRobotController>()!;
        controller.Initialize(snake.Id, owner);
        MultiPlayerMgr.ins?.Spawns.Record(
            spawned, () => snake with { Position = new(controller.head.position with { x = 0 }), Direction = new(controller.Direction) });
    }
}
