namespace EngineApi;

/// <summary>Adds the engine's modules. Within each phase of a frame they run in this order.</summary>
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
