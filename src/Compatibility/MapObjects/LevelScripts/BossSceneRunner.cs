namespace Client.MapObjects;

/// <summary>Levels with a boss call its method when they begin. It does nothing: the game itself finds the hat that makes a player the boss.</summary>
public sealed class BossSceneRunner : ScriptBehaviour
{
    public void CustomEventForGameStart() { }
}
