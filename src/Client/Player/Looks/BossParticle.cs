namespace Client.Player;

/// <summary>On each part of a character that shows only in the form of a boss.</summary>
public sealed class BossParticle : ScriptBehaviour;
