using Client.Core;

namespace Client.Player;

/// <summary>A character's name above them, in their color, with an icon beside it.</summary>
public sealed class HeadIcon : WorldHeadCaption
{
    /// <summary>In units. Wider names are drawn smaller, so that they don't cover those of fighters nearby.</summary>
    private const float MaxWidth = 5;

    /// <summary>The size of the local player's own name, which they should find at once.</summary>
    private const float OwnNameSize = 0.75f;

    public TextMesh? myTextName;

    /// <summary>The icon beside the name.</summary>
    public SpriteRenderer? HeadSprite;

    private float _defaultSize;

    protected override Kind CaptionKind => Kind.Name;

    protected override TextMesh? Text => myTextName;

    /// <summary>Characters without a name get no name plate.</summary>
    public void Show(bool visible)
    {
        var fighter = GetComponentInParent<PlayerRootScript>(true)!;
        var info = fighter.info;
        gameObject.SetActive(visible && info.base_info_name != "");
        if (visible && myTextName != null)
        {
            _defaultSize = _defaultSize == 0 ? myTextName.characterSize : _defaultSize;
            myTextName.characterSize = PlayerRootScript.IsSelf(fighter) ? OwnNameSize : _defaultSize;
            myTextName.text = WordFilter.GetFilterWord(info.base_info_name) ?? "";
            myTextName.characterSize *= Math.Min(1, MaxWidth / Math.Max(1, myTextName.Measure().width));
            SetColor(info.myColor);
        }
    }

    public void SetColor(Color color)
    {
        if (myTextName != null)
        {
            myTextName.color = TextContrast.EnsureReadable(color);
            ShowIcon(GetComponentInParent<PlayerRootScript>(true)!.info);
        }
    }

    private void ShowIcon(PlayerInfo info)
    {
        // Players who have chosen no icon get the one in their color.
        var file = $"UI/Common/ImgHeads/team_{(info.base_info_head_type > 0 ? info.base_info_head_type : info.base_info_colorId)}.png";
        if (HeadSprite != null && ContentFiles.Exists(file))
        {
            HeadSprite.sprite = Assets.Load<Sprite>($"{file}, filter Trilinear");
            var text = myTextName!.Measure();
            HeadSprite.transform.localScale = Vector3.one * (text.height / HeadSprite.sprite!.bounds.size.y);
            // Includes the outlines of text and icon.
            IconWidth = text.height * 1.1f;
            HeadSprite.transform.localPosition = new Vector3(0, 0, (text.width + IconWidth) / 2);
        }
    }
}
