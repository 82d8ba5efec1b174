using Client.Core;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>The image of a start screen. It needs no click: the objects behind it are shown at once, and clicks go through it.</summary>
public sealed class ClickToStart : SceneSingleton<ClickToStart>
{
    public GameObject[] clickToShow = [];
    public GameObject[] clickToHide = [];

    protected override void Start()
    {
        foreach (var shown in clickToShow)
        {
            // Deactivated first, so that OnEnable runs again.
            shown.SetActive(false);
            shown.SetActive(true);
        }
        foreach (var hidden in clickToHide)
        {
            hidden.SetActive(false);
        }
        if (GetComponent<Image>() is { } image)
        {
            image.raycastTarget = false;
        }
    }
}
