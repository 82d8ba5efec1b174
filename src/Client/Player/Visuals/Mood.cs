namespace Client.Player;

/// <summary>The expression of a face.</summary>
public enum Mood
{
    Calm,
    Excited,
    Hurt,
    Dead,
}
