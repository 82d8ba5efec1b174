namespace EngineApi;

/// <summary>Puts an engine together: which modules there are, and in which order they run.</summary>
public static class EngineSetup
{
    public static void AddModules(Engine engine)
    {
        engine.Add(new StorageModule());
        engine.Add(new InputModule());
        engine.Add(new AnimationModule());
        engine.Add(new UI.UIModule());
        engine.Add(new AudioModule());
        engine.Add(new RenderModule());
        engine.Add(new PhysicsModule());
    }
}
