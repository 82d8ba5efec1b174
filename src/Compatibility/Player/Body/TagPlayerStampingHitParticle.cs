namespace Client.Player;

public sealed class TagPlayerStampingHitParticle : ScriptBehaviour;
