namespace Client.App;

/// <summary>In every scene of the game: creates the objects that outlive scenes, if there are none yet.</summary>
[ExecutionOrder(-100)]
public sealed class GameServices : ScriptBehaviour
{
    protected override void Awake() => RestartHandler.EnsurePersistentObjects();
}
