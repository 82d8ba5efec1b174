using Client.Core;

namespace Client.Player;

/// <summary>A character's name above them, in their colour. Where names would cover each other, the later one rises.</summary>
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

    private float _usualSize;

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
            SetColor(info.myColor);
            myTextName.characterSize *= Math.Min(1, Widest / Math.Max(1, myTextName.Measure().width));
        }
    }

    public void SetColor(Color colour) => myTextName.Alive()?.color = Letters.Lighten(colour);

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
        var (own, theirs) = (myTextName!.Measure().size, other.myTextName!.Measure().size);
        var up = transform.position.y + height - other.transform.position.y - taken;
        var needed = (own.y + theirs.y) / 2;
        return Math.Abs(transform.position.z - other.transform.position.z) < (own.x + theirs.x) / 2 + Gap && Math.Abs(up) < needed - Tolerance ? needed - up : 0;
    }
}
