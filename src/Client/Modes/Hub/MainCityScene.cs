using Client.App;

namespace Client.Modes;

/// <summary>The town around the hub, a scene of its own.</summary>
public sealed class MainCityScene : SceneMarker<MainCityScene>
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
