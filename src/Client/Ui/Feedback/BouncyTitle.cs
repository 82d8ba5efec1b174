/*
 * Builds a title from one pair of objects per letter. Awake translates the text, measures it and
 * places the letters along an arch; AddCharacter gives each its look, its entrance and its idle
 * motion. The properties are read only while building, so a later change shows up only after
 * UpdateLanguage, which removes the letters and runs Awake again.
 */
using Client.Core;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>A line of big letters that fall into place one after another and never quite stand still. Give it a nested canvas: it changes each frame.</summary>
public sealed class BouncyTitle : UIBehaviour, ILocalizable
{
    /// <summary>Seconds from one letter to the next.</summary>
    private const float LetterInterval = 0.05f;

    public string text { get; set; } = "";

    public int fontSize { get; set; } = 100;

    /// <summary>Used in turn, one for each letter.</summary>
    public List<Color> colors { get; set; } = [Color.white];

    /// <summary>The color of the letters' outlines.</summary>
    public Color ink { get; set; } = Color.black;

    /// <summary>How much higher the middle is than the ends.</summary>
    public float arch { get; set; } = 20;

    public string sound { get; set; } = "";

    private string _translatedText = "";

    public void UpdateLanguage()
    {
        // Counts down so that the remaining indexes stay valid even if a child leaves the list at
        // once.
        for (var i = transform.childCount - 1; i >= 0; i--)
        {
            Destroy(transform.GetChild(i).gameObject);
        }
        Awake();
    }

    protected override void Awake()
    {
        _translatedText = Language.Translate(text);
        var width = Font.standard.Measure(_translatedText, fontSize);
        // The text is centred on 0, so the first letter starts half the width to the left.
        var position = -width / 2;
        for (var i = 0; i < _translatedText.Length; i++)
        {
            var advance = Font.standard.Advance(_translatedText[i], fontSize);
            var middle = position + advance / 2;
            position += advance;
            if (_translatedText[i] != ' ')
            {
                // Runs from about -1 at the left end to 1 at the right. With a width of 200 and a
                // first letter 40 wide, middle is -80 and offset -0.8; an arch of 20 then gives a
                // height of 7.2 and an angle of 5.6 degrees. Max keeps the divisor from being 0.
                var offset = middle / Math.Max(1, width / 2);
                AddCharacter(i, new Vector2(middle, arch * (1 - offset * offset)), -offset * arch * 0.35f);
            }
        }
    }

    private void AddCharacter(int number, Vector2 at, float angle)
    {
        // The holder falls into place, the letter on it swings.
        var holder = CreateChild(transform, $"Holder {number}", at);
        // Inactive until all fields are set, so that the animations don't start with default
        // values.
        holder.SetActive(false);
        var entrance = holder.AddComponent<EntranceAnimation>();
        entrance.way = EntranceAnimation.EntranceMotion.FromAbove;
        entrance.distance = 260;
        // The number counts spaces too, so a gap between words is also a short pause: the letter
        // at index 4 starts after 0.2 seconds.
        entrance.delay = number * LetterInterval;
        entrance.seconds = 0.5f;
        // Only indexes 0, 3, 6 and so on make a sound, and none if a space is there.
        entrance.sound = number % 3 == 0 ? sound : "";
        var letter = CreateChild(holder.transform, "Letter", Vector2.zero);
        letter.transform.localRotation = Quaternion.AngleAxis(angle, Vector3.forward);
        var label = letter.AddComponent<Text>();
        label.text = _translatedText[number].ToString();
        label.fontSize = fontSize;
        label.alignment = TextAnchor.MiddleCenter;
        label.raycastTarget = false;
        (label.horizontalOverflow, label.verticalOverflow) = (HorizontalWrapMode.Overflow, VerticalWrapMode.Overflow);
        // Needs at least one colour, as the remainder by 0 throws. With three colours, index 4
        // gets the second.
        label.color = colors[number % colors.Count];
        var outline = letter.AddComponent<Outline>();
        (outline.effectColor, outline.effectDistance) = (ink, Vector2.one * (fontSize * 0.075f));
        var idle = letter.AddComponent<Idle>();
        idle.swing = 2.5f;
        idle.drift = 3;
        idle.period = 2.6f;
        // Shifts each letter's swing a little against its neighbour's, so that they don't all move
        // in step.
        idle.phase = number * 0.13f;
        holder.SetActive(true);
    }

    private GameObject CreateChild(Transform parent, string name, Vector2 at)
    {
        var made = new GameObject(name, typeof(RectTransform)) { layer = gameObject.layer };
        made.transform.SetParent(parent, false);
        var rect = (RectTransform)made.transform;
        (rect.sizeDelta, rect.anchoredPosition) = (Vector2.one * fontSize, at);
        return made;
    }
}
