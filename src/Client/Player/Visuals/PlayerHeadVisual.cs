using Client.Data;

namespace Client.Player;

/// <summary>The ball of the head in the player's color.</summary>
public sealed class PlayerHeadVisual : ScriptBehaviour
{
    private SpriteRenderer? _sprite;

    public GameObject? Ball;

    /// <summary>Eyes and mouth.</summary>
    public GameObject? Features;

    /// <summary>One for each color that players can have.</summary>
    public Material[] Materials = [];

    [NotCloned]
    public Color thisColor;

    /// <summary>The material of the ball and of the outfit's parts in the character's color.</summary>
    [NotCloned] public Material? CurrentMaterial { get; private set; }

    public void SetColor(Color color, int colorId)
    {
        thisColor = color;
        var material = CurrentMaterial = GetMaterial(WCommonDefine.IsColorId(colorId) ? colorId : 1);
        material.color = color;
        if (Ball != null && Ball.GetComponent<Renderer>() is { } ball)
        {
            ball.sharedMaterial = material;
        }
        if (_sprite != null)
        {
            _sprite.color = color;
        }
    }

    public Color GetColor() => thisColor;

    public Material GetMaterial(int colorId) => Materials[Math.Clamp(colorId, 1, Materials.Length) - 1];

    /// <summary>Hides the face or the whole head for skins that bring their own.</summary>
    public void SetBallMode(Head3DType mode)
    {
        Ball.Alive()?.SetActive(mode != Head3DType.Normal3D);
        Features.Alive()?.SetActive(mode == Head3DType.NoUse);
        SetRendererVisible(mode == Head3DType.NoUse);
    }

    /// <summary>Shows or hides the sprite, not the ball.</summary>
    public void SetRendererVisible(bool visible)
    {
        if (_sprite != null)
        {
            _sprite.enabled = visible;
        }
    }

    public SpriteRenderer? GetSpriteRenderer() => _sprite;

    protected override void Awake()
    {
        _sprite = GetComponent<SpriteRenderer>();
        if (Materials.Length == 0)
        {
            Materials = Array.ConvertAll(WCommonDefine.RoleColors, static color => new Material { color = color });
        }
    }
}
