namespace Client.Player;

/// <summary>Gives a part of a skin the color of its player.</summary>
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
