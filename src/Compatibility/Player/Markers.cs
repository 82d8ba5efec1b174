namespace Client.Player;

// In foreign content, characters and their controls have these components, which do nothing.

public sealed class PlayerText : ScriptBehaviour;

public sealed class SetJoystickAlpha : ScriptBehaviour
{
    public CanvasGroup? canvasGroup;
}

public sealed class SkinMountPoint : ScriptBehaviour;
