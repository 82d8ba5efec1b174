/*
 * Overwrites the input of the PlayerOpt on the same object with random values each time a
 * countdown of 0.2 to 1.2 seconds runs out.
 */
using Client.Player;

namespace Client.Playground;

/// <summary>Runs, jumps and crouches at random.</summary>
internal sealed class RandomMover : ScriptBehaviour
{
    private float _secondsToNextMove;

    protected override void Update()
    {
        _secondsToNextMove -= Time.deltaTime;
        if (_secondsToNextMove < 0)
        {
            _secondsToNextMove = Random.Range(0.2f, 1.2f);
            // The integer Random.Range leaves out its upper end, so the first value is -1, 0 or 1.
            GetComponent<PlayerOpt>()!.input = new MoveInput(Random.Range(-1, 2), Random.value < 0.15f ? -1 : 0, Random.value < 0.25f);
        }
    }
}
