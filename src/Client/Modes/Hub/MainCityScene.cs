using Client.Core;

namespace Client.Modes;

/// <summary>The town around the hub. It is a separate scene.</summary>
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
