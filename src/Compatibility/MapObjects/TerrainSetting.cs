namespace Client.MapObjects;

/// <summary>The terrains that a scene can choose from.</summary>
[Serializable]
public sealed class TerrainSetting
{
    public GameObject? TerrainBox;
    public GameObject? TerrainWithoutBox;
    public GameObject? Terrain3;

    /// <summary>Calls back at once, since the terrains are there from the start.</summary>
    public void OnStart(Action? callback) => callback?.Invoke();
}
