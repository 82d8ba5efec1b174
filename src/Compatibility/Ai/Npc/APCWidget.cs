using Client.Player;

namespace Client.Ai;

/// <summary>Lets a script move a character left and right.</summary>
public sealed class APCWidget : ScriptBehaviour
{
    /// <summary>Has no effect.</summary>
    public int aiID = 1;

    public PlayerRootScript? mController { get; private set; }

    public void MoveLeft() => mController.Alive()?.Left();

    public void MoveRight() => mController.Alive()?.Right();

    protected override void Start() => mController = GetComponent<PlayerRootScript>();
}
