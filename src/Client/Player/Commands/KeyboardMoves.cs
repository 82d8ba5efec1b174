namespace Client.Player;

/// <summary>Steers its character with A and D or the arrows: up or space jumps, down crouches.</summary>
public sealed class KeyboardMoves : ScriptBehaviour
{
    private PlayerOpt _controls = null!;

    protected override void Awake() => _controls = GetComponent<PlayerOpt>()!;

    protected override void Update()
    {
        var left = Input.GetKey(KeyCode.A) || Input.GetKey(KeyCode.LeftArrow);
        var right = Input.GetKey(KeyCode.D) || Input.GetKey(KeyCode.RightArrow);
        var down = Input.GetKey(KeyCode.S) || Input.GetKey(KeyCode.DownArrow);
        var jump = Input.GetKey(KeyCode.Space) || Input.GetKey(KeyCode.W) || Input.GetKey(KeyCode.UpArrow);
        _controls.input = new MoveInput((right ? 1 : 0) - (left ? 1 : 0), down ? -1 : 0, jump);
    }
}
