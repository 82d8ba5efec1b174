namespace Client.Player;

/// <summary>What a face shows.</summary>
public enum Mood
{
    Calm,
    Surprised,
    Hurt,
    Dead,
}
