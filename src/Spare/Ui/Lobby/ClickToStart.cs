using Client.Core;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>The picture that one taps to begin: what lies behind it appears, and taps go through it from then on.</summary>
public sealed class ClickToStart : SceneSingleton<ClickToStart>
{
    public GameObject[] clickToShow = [];
    public GameObject[] clickToHide = [];

    protected override void Start()
    {
        foreach (var shown in clickToShow)
        {
            // What begins when it appears begins anew.
            shown.SetActive(false);
            shown.SetActive(true);
        }
        foreach (var hidden in clickToHide)
        {
            hidden.SetActive(false);
        }
        if (GetComponent<Image>() is { } picture)
        {
            picture.raycastTarget = false;
        }
    }
}
