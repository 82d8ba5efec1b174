namespace Client.Player;

/// <summary>On a fist, a foot or a swung weapon: judges what it hits.</summary>
public sealed class PlayerStampingHit : ScriptBehaviour
{
    private PlayerAggress aggress = null!;

    /// <summary>The punch has begun: everybody may be hit again.</summary>
    public void Stamping()
    {
        aggress.hasUsedTargetPlayersSet.Clear();
        aggress.hasUsedTargetRigidbodySet.Clear();
    }

    protected override void Start() => aggress = GetComponentInParent<PlayerAggress>()!;
}
