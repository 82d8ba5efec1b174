/*
 * Gives the PlayerOpt on the same object a new random input every 0.2 to 1.2 seconds.
 */
using Client.Player;

namespace Client.Playground;

/// <summary>Runs and jumps about without an aim.</summary>
internal sealed class Fidget : ScriptBehaviour
{
    private float _next;

    protected override void Update()
    {
        _next -= Time.deltaTime;
        if (_next < 0)
        {
            _next = Random.Range(0.2f, 1.2f);
            // The integer range excludes 2, which leaves -1, 0 and 1.
            GetComponent<PlayerOpt>()!.input = new MoveInput(Random.Range(-1, 2), Random.value < 0.15f ? -1 : 0, Random.value < 0.25f);
        }
    }
}
