namespace Client.Player;

// Characters and their controls contain these components; they do nothing.

public sealed class PlayerText : ScriptBehaviour;

public sealed class SetJoystickAlpha : ScriptBehaviour
{
    public CanvasGroup? canvasGroup;
}

public sealed class SkinMountPoint : ScriptBehaviour;
