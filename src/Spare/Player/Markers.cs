namespace Client.Player;

// Characters and their controls carry them; they do nothing.

public sealed class PlayerText : ScriptBehaviour;

public sealed class SetJoystickAlpha : ScriptBehaviour
{
    public CanvasGroup? canvasGroup;
}

public sealed class SkinMountPoint : ScriptBehaviour;
