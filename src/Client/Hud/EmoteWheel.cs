using Client.Core;
using Client.Data;
using Client.Match;
using Client.Player;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>
/// Shows emotes around the mouse while the emote key is held: faces near it, phrases farther out. The direction of the mouse or the arrow keys select one,
/// and the fighter shows it when the key is released. Players who have died can also use it. With the on-screen button, it opens in the middle of the screen.
/// </summary>
public sealed class EmoteWheel : ScriptBehaviour
{
    private const float DeadZoneRadius = 40;
    private const float PhraseRadius = 165;
    private const float SelectedScale = 1.3f;

    /// <summary>Smaller movements of the mouse are ignored: a hand may just rest on it.</summary>
    private const float MinMouseMove = 8;

    /// <summary>The weight of sideways distance when the arrow keys choose the nearest emote.</summary>
    private const float SideDistanceFactor = 2;

    private static readonly (KeyCode Key, Vector2 Direction)[] s_arrowKeys =
        [(KeyCode.UpArrow, Vector2.up), (KeyCode.DownArrow, Vector2.down), (KeyCode.LeftArrow, Vector2.left), (KeyCode.RightArrow, Vector2.right)];

    /// <summary>Hidden while the key isn't held.</summary>
    public RectTransform? Wheel;

    /// <summary>The id of each face is its position in this list, from 1.</summary>
    public RectTransform[] Faces = [];

    /// <summary>The phrases.</summary>
    public RectTransform[] Words = [];

    private string[] _phraseIds = [];
    private Vector2 _middle;

    /// <summary>The position of the mouse when the wheel opened or an arrow key was last pressed.</summary>
    private Vector2 _mouseStart;
    private bool _isMouseUsed;

    /// <summary>The finger that has opened the wheel with the on-screen button, and selects in place of the mouse; null after the key.</summary>
    private PointerEventData? _finger;
    private bool _isButtonHeld;

    /// <summary>The selected point, relative to the middle.</summary>
    private Vector2 _selection;

    internal void Hold(PointerEventData finger)
    {
        if (Wheel != null && PlayerRootScript.self != null)
        {
            (_finger, _isButtonHeld) = (finger, true);
            Open(Wheel);
        }
    }

    internal void Release() => _isButtonHeld = false;

    protected override void Update()
    {
        if (Wheel == null)
        {
            return;
        }
        if (KeyMap.WasPressed(PlayerAction.Emote) && PlayerRootScript.self != null)
        {
            _finger = null;
            Open(Wheel);
        }
        if (!Wheel.gameObject.activeSelf)
        {
            return;
        }
        UpdateSelection();
        var (face, phrase) = GetSelected();
        for (var i = 0; i < Faces.Length; i++)
        {
            Faces[i].localScale = Vector3.one * (i == face ? SelectedScale : 1);
        }
        for (var i = 0; i < Words.Length; i++)
        {
            Words[i].localScale = Vector3.one * (i == phrase ? SelectedScale : 1);
        }
        if (EventSystem.hasKeyboardFocus)
        {
            // A dialog or a text field has opened meanwhile.
            Wheel.gameObject.SetActive(false);
        }
        else if (!_isButtonHeld && !KeyMap.IsHeld(PlayerAction.Emote))
        {
            Wheel.gameObject.SetActive(false);
            PlayEmote(face >= 0 ? (face + 1).ToString(System.Globalization.CultureInfo.InvariantCulture)
                : phrase >= 0 && phrase < _phraseIds.Length ? _phraseIds[phrase] : "");
        }
    }

    private static void PlayEmote(string emote)
    {
        if (emote == "" || PlayerRootScript.self is not { } fighter)
        {
            return;
        }
        if (GameMgr.ins is not null)
        {
            Emotes.Send(fighter.info.luuid, emote);
        }
        else
        {
            fighter.GetComponentInChildren<HeadWord>(true)?.ShowWords(emote);
        }
    }

    private void Open(RectTransform wheel)
    {
        _phraseIds = [.. StaticData.HeadWord.Keys.Order(StringComparer.Ordinal).Take(Words.Length)];
        for (var i = 0; i < Words.Length; i++)
        {
            Words[i].gameObject.SetActive(i < _phraseIds.Length);
            if (i < _phraseIds.Length)
            {
                Words[i].GetComponentInChildren<Text>(true)!.text = Language.Translate(StaticData.HeadWord[_phraseIds[i]]);
            }
        }
        var area = (RectTransform)wheel.parent!;
        var buttons = FindObjectsOfType<Button>().Select(button => GetRect((RectTransform)button.transform, area)).ToList();
        _selection = Vector2.zero;
        ResetMouse();
        _middle = _finger is null
            ? OverlapResolver.Resolve(new Rect(GetMousePosition() - wheel.rect.size / 2, wheel.rect.size), area.rect, buttons).center
            : Vector2.zero;
        wheel.anchoredPosition = _middle;
        wheel.gameObject.SetActive(true);
    }

    /// <summary>Converts the rectangle of an element on any canvas to this canvas.</summary>
    private static Rect GetRect(RectTransform element, RectTransform area)
    {
        var camera = element.GetComponentInParent<Canvas>()?.rootCanvas?.worldCamera;
        var (low, high) = (Corner(element.rect.min), Corner(element.rect.max));
        return new Rect(low, high - low);

        Vector2 Corner(Vector2 corner) => RectTransformUtility.ScreenPointToLocalPointInRectangle(
            area, RectTransformUtility.WorldToScreenPoint(camera, element.TransformPoint(corner)), Utils.GetUICamera(area), out var position)
            ? position : default;
    }

    /// <summary>Selects with the mouse or the arrow keys, whichever was used last.</summary>
    private void UpdateSelection()
    {
        foreach (var (key, direction) in s_arrowKeys)
        {
            if (Input.GetKeyDown(key))
            {
                _selection = FindNext(direction);
                ResetMouse();
            }
        }
        _isMouseUsed |= (GetMousePosition() - _mouseStart).magnitude > MinMouseMove;
        _selection = _isMouseUsed ? GetMousePosition() - _middle : _selection;
    }

    private void ResetMouse() => (_mouseStart, _isMouseUsed) = (GetMousePosition(), false);

    /// <summary>The position of the nearest emote in this direction, or the current selection if there is none.</summary>
    private Vector2 FindNext(Vector2 direction)
    {
        var (nearest, minDistance) = (_selection, float.PositiveInfinity);
        foreach (var emote in Faces.Concat(Words.Take(_phraseIds.Length)))
        {
            var offset = emote.anchoredPosition - _selection;
            var ahead = Vector2.Dot(offset, direction);
            var distance = ahead + SideDistanceFactor * (offset - direction * ahead).magnitude;
            if (ahead > 1 && distance < minDistance)
            {
                (nearest, minDistance) = (emote.anchoredPosition, distance);
            }
        }
        return nearest;
    }

    /// <summary>The index of the selected face or phrase; -1 for the other, and for both if neither is selected.</summary>
    private (int Face, int Phrase) GetSelected() =>
        _selection.magnitude < DeadZoneRadius || _finger is not null && !Wheel!.rect.Contains(_selection) ? (-1, -1)
        : _selection.magnitude < PhraseRadius ? (FindInDirection(Faces), -1)
        : (-1, FindInDirection(Words));

    /// <summary>The index of the emote whose direction from the middle is nearest to the selection's.</summary>
    private int FindInDirection(RectTransform[] circle)
    {
        var (nearest, minAngle) = (-1, float.PositiveInfinity);
        for (var i = 0; i < circle.Length; i++)
        {
            var angle = Vector2.Angle(_selection, circle[i].anchoredPosition);
            if (angle < minAngle)
            {
                (nearest, minAngle) = (i, angle);
            }
        }
        return nearest;
    }

    private Vector2 GetMousePosition() =>
        RectTransformUtility.ScreenPointToLocalPointInRectangle(
            (RectTransform)Wheel!.parent!, _finger?.position ?? Input.mousePosition, Utils.GetUICamera(transform), out var position)
            ? position : Vector2.zero;
}
