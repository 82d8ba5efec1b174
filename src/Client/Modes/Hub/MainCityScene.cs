using Client.Core;

namespace Client.Modes;

/// <summary>The town's street and houses: a separate scene, which the hub and the lobbies of rooms load.</summary>
public sealed class MainCityScene : SceneSingleton<MainCityScene>
{
    public GameObject? m_MainCityScene;

    public void SetCityView(bool isShown)
    {
        if (m_MainCityScene != null)
        {
            m_MainCityScene.SetActive(isShown);
        }
    }
}
