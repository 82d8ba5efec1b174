namespace Client.App;

/// <summary>Creates the objects that outlive scenes, if there are none yet. Each scene in which the game can begin has this component.</summary>
[ExecutionOrder(-100)]
public sealed class GameServices : ScriptBehaviour
{
    protected override void Awake() => RestartHandler.EnsurePersistentObjects();
}
