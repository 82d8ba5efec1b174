namespace Client.Data;

/// <summary>How a created room races.</summary>
/// <param name="OverTime">Seconds that a round lasts at most.</param>
/// <param name="ReviveTime">Seconds until a fallen runner is back.</param>
public sealed record GamingParkourSettings(int OverTime, bool EnableRevivePoint, int ReviveTime, bool RoomOpen, int RoundNum);
