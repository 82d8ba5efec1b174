namespace Client.Player;

/// <summary>Marks the effect on a fighter who was punched by anybody but the local player.</summary>
public sealed class PunchHitParticle : ScriptBehaviour;

/// <summary>Marks the effect on a fighter who was punched by the local player.</summary>
public sealed class PunchHitOtherParticle : ScriptBehaviour;

/// <summary>Marks a bullet's hit effect, or a part of one, that follows the object that was hit.</summary>
public sealed class HitEffectFollow : ScriptBehaviour;
