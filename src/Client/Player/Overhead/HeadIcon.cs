using Client.Core;

namespace Client.Player;

/// <summary>A character's name above them, in their colour, with a picture beside it. Where names would cover each other, the later one rises.</summary>
/// <remarks>It looks at them when all are where their fighters are in this frame: some fly fast.</remarks>
[ExecutionOrder(1)]
public sealed class HeadIcon : ScriptBehaviour
{
    /// <summary>In units. Names that are wider are drawn smaller, so that they don't cover the neighbours'.</summary>
    private const float Widest = 5;

    /// <summary>Players find their own at once.</summary>
    private const float OwnSize = 0.75f;

    private const float Gap = 0.2f;
    private const float Tolerance = 0.001f;

    /// <summary>Units in a second.</summary>
    private const float RisingSpeed = 6;

    private static readonly List<HeadIcon> s_shown = [];

    public TextMesh? myTextName;

    /// <summary>Moves with the text.</summary>
    public SpriteRenderer? HeadSprite;

    private float _usualSize;
    private float _width;

    /// <summary>Above its usual place; null while it isn't shown.</summary>
    private float? _height;

    /// <summary>Who has no name gets no plate.</summary>
    public void Show(bool visible)
    {
        var fighter = GetComponentInParent<PlayerRootScript>(true)!;
        var info = fighter.info;
        gameObject.SetActive(visible && info.base_info_name != "");
        if (visible && myTextName != null)
        {
            _usualSize = _usualSize == 0 ? myTextName.characterSize : _usualSize;
            myTextName.characterSize = PlayerRootScript.IsSelf(fighter) ? OwnSize : _usualSize;
            myTextName.text = WordFilter.GetFilterWord(info.base_info_name) ?? "";
            myTextName.characterSize *= Math.Min(1, Widest / Math.Max(1, myTextName.Measure().width));
            SetColor(info.myColor);
        }
    }

    public void SetColor(Color colour)
    {
        if (myTextName != null)
        {
            myTextName.color = Letters.Lighten(colour);
            ShowPicture(GetComponentInParent<PlayerRootScript>(true)!.info);
        }
    }

    protected override void OnEnable() => s_shown.Add(this);

    protected override void OnDisable()
    {
        s_shown.Remove(this);
        _height = null;
    }

    protected override void LateUpdate()
    {
        if (myTextName == null)
        {
            return;
        }
        var before = _height;
        _height = FreeHeight();
        var place = myTextName.transform.localPosition;
        // Nobody saw a new name anywhere else.
        place.y = before is null ? _height.Value : Mathf.MoveTowards(place.y, _height.Value, RisingSpeed * Time.deltaTime);
        myTextName.transform.localPosition = place;
    }

    private void ShowPicture(PlayerInfo info)
    {
        _width = myTextName!.Measure().width;
        // Whoever has chosen none has the one in their colour.
        var file = $"UI/Common/ImgHeads/team_{(info.base_info_head_type > 0 ? info.base_info_head_type : info.base_info_colorId)}.png";
        if (HeadSprite != null && ContentFiles.Exists(file))
        {
            HeadSprite.sprite = Assets.Load<Sprite>(file);
            var size = myTextName.Measure().height;
            HeadSprite.transform.localScale = Vector3.one * (size / HeadSprite.sprite!.bounds.size.y);
            // With the outlines of both.
            var room = size * 1.1f;
            // Left is +z, and both together stand over the head.
            HeadSprite.transform.localPosition = new Vector3(0, 0, (_width + room) / 2);
            myTextName.transform.localPosition = myTextName.transform.localPosition with { z = -room / 2 };
            _width += room;
        }
    }

    /// <summary>How far the name must rise above those that were there before.</summary>
    private float FreeHeight()
    {
        var height = 0f;
        // Each that is in the way lifts it, perhaps into another one.
        for (var i = 0; i < s_shown.Count && s_shown[i] != this; i++)
        {
            if (s_shown[i].Alive() is { _height: { } taken } other && Covers(other, height, taken) is var rise and > 0)
            {
                height += rise;
                i = -1;
            }
        }
        return height;
    }

    /// <summary>What is missing for the name to lie above another one; 0 when they don't meet.</summary>
    private float Covers(HeadIcon other, float height, float taken)
    {
        var needed = (myTextName!.Measure().height + other.myTextName!.Measure().height) / 2;
        var up = transform.position.y + height - other.transform.position.y - taken;
        return Math.Abs(transform.position.z - other.transform.position.z) < (_width + other._width) / 2 + Gap && Math.Abs(up) < needed - Tolerance ? needed - up : 0;
    }
}
