using Client.Core;
using Client.Data;
using Client.Match;
using Client.Player;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>
/// Shows emotes around the mouse while its key is held: faces near it, words farther out. Releasing the key over one sends it. The arrow keys select
/// the next one, too. Players who are out of a level can use it as well.
/// </summary>
public sealed class EmoteWheel : ScriptBehaviour
{
    private const float Nearest = 40;
    private const float WordsBegin = 165;
    private const float Larger = 1.3f;

    /// <summary>Smaller movements of the mouse don't count: a hand may just lie on it.</summary>
    private const float Twitch = 8;

    /// <summary>For the arrow keys, distances to the side count so many times.</summary>
    private const float Aside = 2;

    private static readonly (KeyCode Key, Vector2 Direction)[] s_arrows =
        [(KeyCode.UpArrow, Vector2.up), (KeyCode.DownArrow, Vector2.down), (KeyCode.LeftArrow, Vector2.left), (KeyCode.RightArrow, Vector2.right)];

    /// <summary>Hidden while the key isn't held.</summary>
    public RectTransform? Wheel;

    /// <summary>The number of each is its place in the list, from 1.</summary>
    public RectTransform[] Faces = [];
    public RectTransform[] Words = [];

    private string[] _phrases = [];
    private Vector2 _middle;

    /// <summary>Where the mouse was when the arrow keys were last used.</summary>
    private Vector2 _mouseRest;
    private bool _isMouseUsed;

    /// <summary>The selected point, relative to the middle.</summary>
    private Vector2 _pointed;

    protected override void Update()
    {
        if (Wheel == null)
        {
            return;
        }
        if (KeyMap.WasPressed(PlayerKey.Emote) && PlayerRootScript.self != null)
        {
            Open(Wheel);
        }
        if (!Wheel.gameObject.activeSelf)
        {
            return;
        }
        Point();
        var (face, word) = Pointed();
        for (var i = 0; i < Faces.Length; i++)
        {
            Faces[i].localScale = Vector3.one * (i == face ? Larger : 1);
        }
        for (var i = 0; i < Words.Length; i++)
        {
            Words[i].localScale = Vector3.one * (i == word ? Larger : 1);
        }
        if (EventSystem.hasKeyboard)
        {
            // A dialog or a text field has opened meanwhile.
            Wheel.gameObject.SetActive(false);
        }
        else if (!KeyMap.IsHeld(PlayerKey.Emote))
        {
            Wheel.gameObject.SetActive(false);
            Show(face >= 0 ? (face + 1).ToString(System.Globalization.CultureInfo.InvariantCulture) : word >= 0 && word < _phrases.Length ? _phrases[word] : "");
        }
    }

    private static void Show(string facial)
    {
        if (facial == "" || PlayerRootScript.self is not { } fighter)
        {
            return;
        }
        if (GameMgr.ins is not null)
        {
            Emotes.Send(fighter.info.luuid, facial);
        }
        else
        {
            fighter.GetComponentInChildren<HeadWord>(true)?.ShowWords(facial);
        }
    }

    private void Open(RectTransform wheel)
    {
        _phrases = [.. StaticData.HeadWord.Keys.Order(StringComparer.Ordinal).Take(Words.Length)];
        for (var i = 0; i < Words.Length; i++)
        {
            Words[i].gameObject.SetActive(i < _phrases.Length);
            if (i < _phrases.Length)
            {
                Words[i].GetComponentInChildren<Text>(true)!.text = Language.Translate(StaticData.HeadWord[_phrases[i]]);
            }
        }
        var area = (RectTransform)wheel.parent!;
        var buttons = FindObjectsOfType<Button>().Select(button => RectOf((RectTransform)button.transform, area)).ToList();
        _pointed = Vector2.zero;
        LeaveMouse();
        _middle = OverlapResolver.Resolve(new Rect(Mouse() - wheel.rect.size / 2, wheel.rect.size), area.rect, buttons).center;
        wheel.anchoredPosition = _middle;
        wheel.gameObject.SetActive(true);
    }

    /// <summary>The rectangle of an element of any canvas, in this canvas.</summary>
    private static Rect RectOf(RectTransform thing, RectTransform area)
    {
        var from = thing.GetComponentInParent<Canvas>()?.rootCanvas?.worldCamera;
        var (low, high) = (Corner(thing.rect.min), Corner(thing.rect.max));
        return new Rect(low, high - low);

        Vector2 Corner(Vector2 corner) => RectTransformUtility.ScreenPointToLocalPointInRectangle(
            area, RectTransformUtility.WorldToScreenPoint(from, thing.TransformPoint(corner)), Utils.GetUICamera(area), out var place) ? place : default;
    }

    /// <summary>The mouse or the arrow keys select, whichever was used last.</summary>
    private void Point()
    {
        foreach (var (key, way) in s_arrows)
        {
            if (Input.GetKeyDown(key))
            {
                _pointed = Next(way);
                LeaveMouse();
            }
        }
        _isMouseUsed |= (Mouse() - _mouseRest).magnitude > Twitch;
        _pointed = _isMouseUsed ? Mouse() - _middle : _pointed;
    }

    private void LeaveMouse() => (_mouseRest, _isMouseUsed) = (Mouse(), false);

    /// <summary>The nearest emote in this direction, or the selected one if there is none.</summary>
    private Vector2 Next(Vector2 way)
    {
        var (next, least) = (_pointed, float.PositiveInfinity);
        foreach (var one in Faces.Concat(Words.Take(_phrases.Length)))
        {
            var there = one.anchoredPosition - _pointed;
            var ahead = Vector2.Dot(there, way);
            var far = ahead + Aside * (there - way * ahead).magnitude;
            if (ahead > 1 && far < least)
            {
                (next, least) = (one.anchoredPosition, far);
            }
        }
        return next;
    }

    /// <summary>-1 for none.</summary>
    private (int Face, int Word) Pointed() =>
        _pointed.magnitude < Nearest ? (-1, -1) : _pointed.magnitude < WordsBegin ? (ThatWay(Faces), -1) : (-1, ThatWay(Words));

    /// <summary>The index of the one whose direction from the middle fits best.</summary>
    private int ThatWay(RectTransform[] circle)
    {
        var (next, least) = (-1, float.PositiveInfinity);
        for (var i = 0; i < circle.Length; i++)
        {
            var aside = Vector2.Angle(_pointed, circle[i].anchoredPosition);
            if (aside < least)
            {
                (next, least) = (i, aside);
            }
        }
        return next;
    }

    private Vector2 Mouse() =>
        RectTransformUtility.ScreenPointToLocalPointInRectangle((RectTransform)Wheel!.parent!, Input.mousePosition, Utils.GetUICamera(transform), out var place)
            ? place : Vector2.zero;
}
