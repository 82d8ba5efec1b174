namespace Client.MapObjects;

/// <summary>Does nothing. Levels with a boss call it when they begin; the game finds the hat that makes a player the boss without it.</summary>
public sealed class BossSceneRunner : ScriptBehaviour
{
    public void CustomEventForGameStart() { }
}
