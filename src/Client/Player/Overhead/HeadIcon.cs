using Client.Core;

namespace Client.Player;

/// <summary>A character's name above them, in their colour. Where names would cover each other, the later one rises.</summary>
public sealed class HeadIcon : ScriptBehaviour
{
    /// <summary>In units. Names that are wider are drawn smaller, so that they don't cover the neighbours'.</summary>
    private const float Widest = 5;

    /// <summary>Players find their own at once.</summary>
    private const float OwnSize = 0.75f;

    private const float Gap = 0.1f;

    /// <summary>Units in a second.</summary>
    private const float RisingSpeed = 6;

    private static readonly List<HeadIcon> s_shown = [];

    public TextMesh? myTextName;

    private float _usualSize;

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

    public void SetColor(Color colour) => myTextName.Alive()?.color = colour;

    protected override void OnEnable() => s_shown.Add(this);

    protected override void OnDisable() => s_shown.Remove(this);

    protected override void LateUpdate()
    {
        if (myTextName == null)
        {
            return;
        }
        var place = myTextName.transform.localPosition;
        place.y = Mathf.MoveTowards(place.y, FreeHeight(myTextName.Measure().size), RisingSpeed * Time.deltaTime);
        myTextName.transform.localPosition = place;
    }

    /// <summary>How far the name must rise above those that were there before.</summary>
    private float FreeHeight(Vector2 size)
    {
        var (foot, side) = (transform.position.y, transform.position.z);
        var height = foot;
        foreach (var other in s_shown)
        {
            if (other == this)
            {
                break;
            }
            if (other.myTextName == null)
            {
                continue;
            }
            var (taken, place) = (other.myTextName.Measure().size, other.myTextName.transform.position);
            if (Math.Abs(place.z - side) < (taken.x + size.x) / 2 + Gap && Math.Abs(place.y - height) < (taken.y + size.y) / 2)
            {
                height = place.y + (taken.y + size.y) / 2;
            }
        }
        return height - foot;
    }
}
