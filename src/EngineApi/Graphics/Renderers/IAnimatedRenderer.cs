namespace EngineApi;

/// <summary>A renderer that changes with time, visible or not.</summary>
internal interface IAnimatedRenderer
{
    void Tick(float seconds);
}
