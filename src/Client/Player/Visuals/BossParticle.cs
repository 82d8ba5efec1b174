namespace Client.Player;

/// <summary>Marks a part of a character that is only visible in the boss form.</summary>
public sealed class BossParticle : ScriptBehaviour;
