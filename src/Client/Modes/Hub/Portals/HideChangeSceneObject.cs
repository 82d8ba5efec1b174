using Client.Core;

namespace Client.Modes;

/// <summary>Switches the hub's portals and their sign posts on and off.</summary>
public sealed class HideChangeSceneObject : SceneSingleton<HideChangeSceneObject>
{
    public GameObject[] SignPosts = [];

    private bool _isSignPostVisible = true;

    public void ShowAllThing()
    {
        if (_isSignPostVisible)
        {
            ShowSignPosts(true);
        }
        SetPortals(true);
    }

    public void HideAllThing()
    {
        ShowSignPosts(false);
        SetPortals(false);
    }

    public void SetSignPostVisible(bool isVisible)
    {
        _isSignPostVisible = isVisible;
        ShowSignPosts(isVisible);
    }

    protected override void Awake()
    {
        ShowAllThing();
        base.Awake();
    }

    protected override void OnDestroy()
    {
        SetPortals(true);
        base.OnDestroy();
    }

    private static void SetPortals(bool work) =>
        GoMapEditorEntry.canwork = GoGameSelector.canwork = GoLanGame.canwork = GoHeroWay.canwork = work;

    private void ShowSignPosts(bool isShown)
    {
        foreach (var post in SignPosts)
        {
            post.SetActive(isShown);
        }
    }
}
