/*
 * Toggles the hub's sign posts and the static canwork flag of the four portal types together,
 * starting with everything on.
 */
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
        EnablePortals(true);
    }

    public void HideAllThing()
    {
        // Leaves _isSignPostVisible as it is, so that a later ShowAllThing brings the posts back
        // only if they were wanted.
        ShowSignPosts(false);
        EnablePortals(false);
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
        // The flags are static, so they would otherwise keep their last value after this object is
        // gone.
        EnablePortals(true);
        base.OnDestroy();
    }

    private static void EnablePortals(bool work) =>
        GoMapEditorEntry.canwork = GoGameSelector.canwork = GoLanGame.canwork = GoHeroWay.canwork = work;

    private void ShowSignPosts(bool isShown)
    {
        foreach (var post in SignPosts)
        {
            post.SetActive(isShown);
        }
    }
}
