namespace Client.Player;

/// <summary>On parts of a skin that take the colour of their player.</summary>
public sealed class SetSkinPartColor : ScriptBehaviour
{
    public void SetColor()
    {
        if (GetComponent<Renderer>() is { } renderer && GetComponentInParent<CharacterSkin>(true)?.GetComponentInChildren<PlayerHeadVisual>(true) is { } head)
        {
            renderer.sharedMaterial = head.CurrentMaterial;
        }
    }

    protected override void Start() => SetColor();
}
