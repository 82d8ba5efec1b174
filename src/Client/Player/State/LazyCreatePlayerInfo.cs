namespace Client.Player;

/// <summary>A player whose character hasn't been created yet.</summary>
public sealed class LazyCreatePlayerInfo
{
    /// <summary>The player's seat in the room.</summary>
    public int id;

    public bool isLocal;
    public long uuid;
    public byte colorId;
    /// <summary>True for a bot.</summary>
    public bool isAIRebot;
}
