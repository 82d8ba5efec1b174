namespace Client.MapObjects;

/// <summary>Does nothing, since the game itself finds the hat that makes a player the boss. Levels with a boss call it when they begin.</summary>
public sealed class BossSceneRunner : ScriptBehaviour
{
    public void CustomEventForGameStart() { }
}
