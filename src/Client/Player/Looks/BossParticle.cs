namespace Client.Player;

/// <summary>On each part of a character that one sees only while he is the boss.</summary>
public sealed class BossParticle : ScriptBehaviour;
