namespace Client.Data;

/// <summary>The rules of races in a custom room.</summary>
/// <param name="OverTime">Seconds that a round lasts at most; long tracks get more.</param>
/// <param name="ReviveTime">Seconds until a dead runner respawns.</param>
/// <param name="RoomOpen">Whether everybody sees the room in the list, and can enter without asking.</param>
/// <param name="RoundNum">How many rounds there are.</param>
public sealed record GamingParkourSettings(int OverTime, bool EnableRevivePoint, int ReviveTime, bool RoomOpen, int RoundNum);
