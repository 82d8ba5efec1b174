using EngineApi.UI;

namespace Client.Hud;

/// <summary>A button that hides things, like a list of ranks, and shows them again. It begins with hiding them.</summary>
public sealed class BtnRanklistShowHide : ScriptBehaviour
{
    public GameObject[] HideGameObjects = [];
    public Image? imgHide;
    public Image? imgShow;

    /// <summary>1 while they are hidden.</summary>
    [NotCopied] public int currentState { get; private set; }

    public void OnClick() => Set(1 - currentState);

    protected override void Start() => Set(1);

    private void Set(int state)
    {
        currentState = state;
        var isHidden = state == 1;
        foreach (var thing in HideGameObjects)
        {
            thing.SetActive(!isHidden);
        }
        imgHide.Alive()?.gameObject.SetActive(isHidden);
        imgShow.Alive()?.gameObject.SetActive(!isHidden);
    }
}
