using Client.Player;

namespace Client.Playground;

/// <summary>Gets up again some time after dying.</summary>
internal sealed class ReviveAfterDelay : ScriptBehaviour
{
    private const float ReviveDelay = 2;

    private PlayerHealth _health = null!;

    protected override void Awake() => _health = GetComponent<PlayerHealth>()!;

    protected override void Update()
    {
        if (_health.timeForDeath > ReviveDelay)
        {
            _health.Revive();
        }
    }
}
