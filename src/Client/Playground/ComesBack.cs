/*
 * Polls the PlayerHealth on the same object each frame and revives it once its time of death
 * exceeds two seconds.
 */
using Client.Player;

namespace Client.Playground;

/// <summary>Gets up again some time after dying.</summary>
internal sealed class ComesBack : ScriptBehaviour
{
    private const float DeadFor = 2;

    private PlayerHealth _health = null!;

    protected override void Awake() => _health = GetComponent<PlayerHealth>()!;

    protected override void Update()
    {
        if (_health.timeForDeath > DeadFor)
        {
            _health.Revive();
        }
    }
}
