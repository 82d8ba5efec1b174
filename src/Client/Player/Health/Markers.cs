namespace Client.Player;

/// <summary>Marks the effect of a punch that hit the character.</summary>
public sealed class PunchHitParticle : ScriptBehaviour;

/// <summary>Marks the effect of a punch by the local player that hit the character.</summary>
public sealed class PunchHitOtherParticle : ScriptBehaviour;

/// <summary>Marks the part of a bullet's hit effect that follows the body that was hit.</summary>
public sealed class HitEffectFollow : ScriptBehaviour;
