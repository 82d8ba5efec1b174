namespace Client.Player;

/// <summary>The state of a character who slides on ice.</summary>
public sealed class SkatingWidget : ScriptBehaviour
{
    /// <summary>The value of <see cref="currentTakeEffectComponentInstanceID"/> while no ice moves the fighter.</summary>
    public const long NoZone = int.MaxValue;

    [NotCloned]
    public PlayerRootScript mController = null!;

    /// <summary>The fighter's momentum from -1 to 1; above 0 is to the left.</summary>
    [NotCloned]
    public float displacementFactor;

    /// <summary>The id of the ice zone that moves the fighter.</summary>
    [NotCloned]
    public long currentTakeEffectComponentInstanceID = NoZone;

    /// <summary>Another zone that the fighter is in. It takes over when they leave the current one.</summary>
    internal Skating? Next { get; set; }

    /// <summary>The resistance to pushes: the higher, the less they change the momentum.</summary>
    public float displacementDeltaForce = 24;

    public bool isOnIce => currentTakeEffectComponentInstanceID != NoZone;

    /// <summary>Applies a force for the length of this frame or physics step.</summary>
    public void SetDisplacementFactor(float force) => AddImpulse(force * Time.deltaTime);

    /// <summary>Applies an impulse, such as a recoil or a swing.</summary>
    public void AddImpulse(float impulse) => displacementFactor = Math.Clamp(displacementFactor + impulse / displacementDeltaForce, -1, 1);

    public void Reset()
    {
        currentTakeEffectComponentInstanceID = NoZone;
        displacementFactor = 0;
    }
}
