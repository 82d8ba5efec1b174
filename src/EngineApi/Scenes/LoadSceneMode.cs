namespace EngineApi;

public enum LoadSceneMode
{
    /// <summary>Replaces all scenes.</summary>
    Single = 0,

    /// <summary>Adds the scene to those that are there.</summary>
    Additive = 1,
}
