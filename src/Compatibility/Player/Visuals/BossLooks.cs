namespace Client.Player;

/// <summary>Turns in the direction in which a boss aims.</summary>
[RequireComponent(typeof(BossParticle))]
public sealed class BossAim : ScriptBehaviour
{
    /// <summary>How fast it turns: degrees per second for each degree that is left.</summary>
    private const float TurnSpeed = 4;

    private PlayerRootScript? _fighter;

    protected override void Start() => _fighter = transform.root.GetComponent<PlayerRootScript>();

    protected override void Update()
    {
        if (_fighter != null && _fighter.flyAble && _fighter.aimTargetTransform != null)
        {
            transform.rotation = Quaternion.Lerp(transform.rotation, _fighter.aimTargetTransform.rotation, Time.deltaTime * TurnSpeed);
        }
    }
}

/// <summary>Hides its object.</summary>
public sealed class BossNormal : ScriptBehaviour
{
    protected override void Start() => gameObject.SetActive(false);
}

/// <summary>Marks a hat; it does nothing.</summary>
public sealed class BossNormalHat : ScriptBehaviour;
