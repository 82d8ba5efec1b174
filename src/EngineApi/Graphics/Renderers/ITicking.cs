namespace EngineApi;

/// <summary>A renderer that changes by itself as time goes on, seen or not.</summary>
internal interface ITicking
{
    void Tick(float seconds);
}
