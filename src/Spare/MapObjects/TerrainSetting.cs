namespace Client.MapObjects;

/// <summary>The grounds that a scene can choose from.</summary>
[Serializable]
public sealed class TerrainSetting
{
    public GameObject? TerrainBox;
    public GameObject? TerrainWithoutBox;
    public GameObject? Terrain3;

    /// <summary>The grounds are there from the start: whoever waits for them may go on.</summary>
    public void OnStart(Action? callback) => callback?.Invoke();
}
