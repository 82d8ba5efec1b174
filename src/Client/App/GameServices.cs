namespace Client.App;

/// <summary>In every scene of the game: makes what outlives scenes, if it isn't there yet.</summary>
[ExecutionOrder(-100)]
public sealed class GameServices : ScriptBehaviour
{
    protected override void Awake() => RestartHandler.Ensure();
}
