/*
 * Compares the timeForDeath of the PlayerHealth on the same object with a limit of 2 in each
 * frame, and calls Revive once it is exceeded.
 */
using Client.Player;

namespace Client.Playground;

/// <summary>Revives its fighter a moment after each death.</summary>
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
