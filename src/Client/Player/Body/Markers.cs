namespace Client.Player;

// By these, other code finds the places of a character, whatever its template calls them.

public sealed class TagPlayerHip : ScriptBehaviour
{
    [NotCopied]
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

/// <summary>Where the character aims; its parent is what the controls turn.</summary>
public sealed class TagPlayerAim : ScriptBehaviour;

/// <summary>Where held weapons hang.</summary>
public sealed class TagPlayerWeapons : ScriptBehaviour;

/// <summary>Holds everything of the character that is drawn.</summary>
public sealed class TagPlayerRenderers : ScriptBehaviour;

/// <summary>The sparks of a hit.</summary>
public sealed class TagPlayerGotDamPart : ScriptBehaviour;

/// <summary>The dust of a jump.</summary>
public sealed class TagPlayerJumpAshPartAni : ScriptBehaviour;

/// <summary>The dust of a landing.</summary>
public sealed class TagPlayerTerrainParticle : ScriptBehaviour;

/// <summary>The dust under the feet.</summary>
public sealed class TagPlayerToushTerrainAshPart : ScriptBehaviour;
