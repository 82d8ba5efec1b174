namespace EngineApi;

/// <summary>Adds the engine's modules, in the order in which they run.</summary>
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
