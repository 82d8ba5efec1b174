using Client.Core;

namespace Client.Data;

/// <summary>In the scene that the program starts with.</summary>
public sealed class SceneFirstSceneIns : SceneSingleton<SceneFirstSceneIns>;

/// <summary>In the scene that looks for updates.</summary>
public sealed class SceneHotUpdateIns : SceneSingleton<SceneHotUpdateIns>;
