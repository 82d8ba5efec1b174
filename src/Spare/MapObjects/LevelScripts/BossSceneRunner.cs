namespace Client.MapObjects;

/// <summary>Levels with a boss tell it when they begin. It does nothing: the hat is known as soon as it is there.</summary>
public sealed class BossSceneRunner : ScriptBehaviour
{
    public void CustomEventForGameStart() { }
}
