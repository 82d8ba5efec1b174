/*
 * Switches parts of the login screen on and off: the click method of each button hands its objects
 * to ShowAndHide.Set, which skips those that are null. The calls run in order, so an object named
 * in two of them ends in the state set by the later one. Nothing is toggled, so a second click
 * sets the same states again.
 */
namespace Client.Ui;

// Buttons of the login screen that only show some parts of it and hide others.

public sealed class btn_ShowLoginAndFriend : ScriptBehaviour
{
    public GameObject? thisPanel { get; set; }

    public GameObject? otherPanel { get; set; }

    public GameObject?[] gameObjectToHide { get; set; } = [];

    public GameObject?[] gameObjectToShow { get; set; } = [];

    public void OnClick()
    {
        ShowAndHide.Set(true, thisPanel);
        ShowAndHide.Set(false, otherPanel);
        // Hiding comes before showing, so an object in both arrays ends up active, and its
        // OnEnable runs again.
        ShowAndHide.Set(false, gameObjectToHide);
        ShowAndHide.Set(true, gameObjectToShow);
    }
}

public sealed class btn_closeInvite : ScriptBehaviour
{
    public GameObject? allInterface { get; set; }

    public GameObject? gameObjectToShow { get; set; }

    /// <summary>
    /// Also called by UIIconSelect when its close button is clicked.
    /// </summary>
    public void HideThisObject()
    {
        ShowAndHide.Set(false, allInterface);
        ShowAndHide.Set(true, gameObjectToShow);
    }
}

/// <summary>Hides its <see cref="parent"/>, and has nothing to do with patents.</summary>
public sealed class btn_closePatent : ScriptBehaviour
{
    public GameObject? parent { get; set; }

    public void OnClick() => ShowAndHide.Set(false, parent);
}

public sealed class btn_closeall : ScriptBehaviour
{
    public GameObject?[] gameObjectToClose { get; set; } = [];

    public void OnClick() => ShowAndHide.Set(false, gameObjectToClose);
}

public sealed class btn_invitefriend : ScriptBehaviour
{
    public GameObject? InviteFriends { get; set; }

    public GameObject? gameObjectToHide { get; set; }

    public void ShowInviteFirends()
    {
        ShowAndHide.Set(true, InviteFriends);
        ShowAndHide.Set(false, gameObjectToHide);
    }
}

file static class ShowAndHide
{
    /// <summary>
    /// Takes a single object or a whole array; a null array becomes an empty span and changes
    /// nothing.
    /// </summary>
    public static void Set(bool isShown, params ReadOnlySpan<GameObject?> parts)
    {
        foreach (var part in parts)
        {
            if (part != null)
            {
                part.SetActive(isShown);
            }
        }
    }
}
