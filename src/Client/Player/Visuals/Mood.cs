namespace Client.Player;

/// <summary>The expression of a face.</summary>
public enum Mood
{
    Calm,
    Surprised,
    Hurt,
    Dead,
}
