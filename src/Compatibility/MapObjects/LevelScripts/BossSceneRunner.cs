namespace Client.MapObjects;

/// <summary>Does nothing. Levels with a boss call it when they begin; the boss's hat is found without it.</summary>
public sealed class BossSceneRunner : ScriptBehaviour
{
    public void CustomEventForGameStart() { }
}
