namespace Client.Player;

/// <summary>Marks the particles that flash when a fighter's punch hits.</summary>
public sealed class TagPlayerStampingHitParticle : ScriptBehaviour;
