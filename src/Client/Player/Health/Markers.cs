namespace Client.Player;

/// <summary>On the picture of a punch that hit the character.</summary>
public sealed class PunchHitParticle : ScriptBehaviour;

/// <summary>The same when the player here has punched.</summary>
public sealed class PunchHitOtherParticle : ScriptBehaviour;

/// <summary>On a part of a bullet's hit that stays with the body that it hit.</summary>
public sealed class HitEffectFollow : ScriptBehaviour;
