namespace EngineApi;

public enum LoadSceneMode
{
    /// <summary>Replaces all scenes.</summary>
    Single = 0,

    /// <summary>Adds the scene to the loaded ones.</summary>
    Additive = 1,
}
