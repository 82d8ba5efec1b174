namespace Client.App;

/// <summary>Creates the objects that outlive scenes, if there are none yet. Each scene of the game has this component.</summary>
[ExecutionOrder(-100)]
public sealed class GameServices : ScriptBehaviour
{
    protected override void Awake() => RestartHandler.EnsurePersistentObjects();
}
