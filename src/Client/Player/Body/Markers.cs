namespace Client.Player;

// Markers by which code finds the parts of a character, whatever its template calls them. Arm and leg are the upper arm and the thigh, elbow and knee
// the forearm and the lower leg.

public sealed class TagPlayerHip : ScriptBehaviour
{
    [NotCloned]
    public Rigidbody? rigidbody;

    protected override void Awake() => rigidbody = GetComponent<Rigidbody>();
}

public sealed class TagPlayerHead : ScriptBehaviour;
public sealed class TagPlayerTorso : ScriptBehaviour;
public sealed class TagPlayerLeftHand : ScriptBehaviour;
public sealed class TagPlayerRightHand : ScriptBehaviour;
public sealed class TagPlayerLeftKnee : ScriptBehaviour;
public sealed class TagPlayerRightKnee : ScriptBehaviour;
public sealed class TagPlayerLeftArm : ScriptBehaviour;
public sealed class TagPlayerLeftElbow : ScriptBehaviour;
public sealed class TagPlayerLeftLeg : ScriptBehaviour;
public sealed class TagPlayerRightArm : ScriptBehaviour;
public sealed class TagPlayerRightElbow : ScriptBehaviour;
public sealed class TagPlayerRightLeg : ScriptBehaviour;

/// <summary>Where weapons are held. It points to where the character aims; the controls turn its parent.</summary>
public sealed class TagPlayerAim : ScriptBehaviour;

/// <summary>The parent of held weapons.</summary>
public sealed class TagPlayerWeapons : ScriptBehaviour;

/// <summary>The parent of the drawn neck, trunk and limbs; the head is drawn elsewhere.</summary>
public sealed class TagPlayerRenderers : ScriptBehaviour;

/// <summary>The sparks of a hit.</summary>
public sealed class TagPlayerGotDamPart : ScriptBehaviour;

/// <summary>The dust of a jump.</summary>
public sealed class TagPlayerJumpAshPartAni : ScriptBehaviour;

/// <summary>The dust of a landing.</summary>
public sealed class TagPlayerTerrainParticle : ScriptBehaviour;

/// <summary>The dust under the feet.</summary>
public sealed class TagPlayerToushTerrainAshPart : ScriptBehaviour;
