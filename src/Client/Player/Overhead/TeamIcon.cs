namespace Client.Player;

/// <summary>The mark of a character's team above him. What it shows, and where, is up to its template alone.</summary>
public sealed class TeamIcon : ScriptBehaviour
{
    public GameObject? Icon;
    public GameObject[] headIcons = [];

    /// <summary>The template shows its team already.</summary>
    public bool hasSet;
}
