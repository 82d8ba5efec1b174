namespace Client.Modes;

/// <content>The town or the shop, and the cameras of both.</content>
public sealed partial class SceneGameLogin
{
    public GameObject? gameLoginSceneObject;
    public GameObject? shoppedbagSceneObject;
    public Camera? MainCityCamera;
    public Camera? ShopCityCamera;
    public Light? LoginLight;

    /// <summary>Where the characters in the menus stand: the first two places are in the town, the others in the shop.</summary>
    public Transform[] PosList = [];

    /// <summary>Places for teammates in the shop.</summary>
    public GameObject? TeamPalyerSolt;

    public Camera[] LoginScene_Cameras = [];

    /// <summary>Whether the scripts have turned the hub into a training ground.</summary>
    [NotCloned] public bool isOnTrainScene { get; set; }

    [NotCloned] public bool isShowGameLoginSceneObject { get; private set; } = true;

    public void LoadGameLoginSceneObject() => ShowView(isShop: false);

    public void LoadShoppedBagSceneObject() => ShowView(isShop: true);

    public void SetActiveAllCameras(bool isActive)
    {
        foreach (var camera in LoginScene_Cameras)
        {
            camera.enabled = isActive;
        }
    }

    private void ShowView(bool isShop)
    {
        isShowGameLoginSceneObject = !isShop;
        SetActive(gameLoginSceneObject, !isShop);
        SetActive(shoppedbagSceneObject, isShop);
        MainCityScene.ins?.SetCityView(!isShop);
    }

    private static void SetActive(GameObject? view, bool isActive)
    {
        if (view != null)
        {
            view.SetActive(isActive);
        }
    }
}
