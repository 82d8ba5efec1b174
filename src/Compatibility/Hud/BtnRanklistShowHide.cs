using EngineApi.UI;

namespace Client.Hud;

/// <summary>A button that shows and hides objects, like a ranking list. They are hidden at first.</summary>
public sealed class BtnRanklistShowHide : ScriptBehaviour
{
    public GameObject[] HideGameObjects = [];
    /// <summary>Shown while the objects are hidden.</summary>
    public Image? imgHide;
    public Image? imgShow;

    /// <summary>1 while the objects are hidden, 0 while they are shown.</summary>
    [NotCloned] public int currentState { get; private set; }

    public void OnClick() => Set(1 - currentState);

    protected override void Start() => Set(1);

    private void Set(int state)
    {
        currentState = state;
        var isHidden = state == 1;
        foreach (var target in HideGameObjects)
        {
            target.SetActive(!isHidden);
        }
        imgHide.Alive()?.gameObject.SetActive(isHidden);
        imgShow.Alive()?.gameObject.SetActive(!isHidden);
    }
}
