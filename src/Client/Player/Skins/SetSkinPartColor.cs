namespace Client.Player;

/// <summary>On parts of a skin that take the colour of their player.</summary>
public sealed class SetSkinPartColor : ScriptBehaviour
{
    public void SetColor()
    {
        if (GetComponent<Renderer>() is { } look && GetComponentInParent<PlayerInfo>(true) is { } info && info.GetComponentInChildren<PlayerHeadVisual>(true) is { } head)
        {
            look.sharedMaterial = head.GetMaterial(info.base_info_colorId);
        }
    }

    protected override void Start() => SetColor();
}
