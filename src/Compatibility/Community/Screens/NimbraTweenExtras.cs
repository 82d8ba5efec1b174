/*
 * Starts tweens on UI components for plug-ins: positions, anchors, sizes, colors, scroll
 * positions, counters and typed text. Most methods give Tween a getter, a setter and an end value,
 * then register the result with NimbraTween.Add under the plug-in's id. Those that return a Tween
 * also register their target, while the void ones pass only the id. Single axes go through
 * TweenAxis and typed text through TweenText, and snapping rounds the values in the setter, not
 * the end value beforehand.
 */
using System.Globalization;
using EngineApi.UI;

namespace Client.Community;

/// <summary>Tweens that only other people's plug-ins start; see <see cref="NimbraTween"/>.</summary>
public static class NimbraTweenExtras
{
    /// <summary>The maximum length of a typed text, since each frame lays it out again. The text that it replaces may be longer.</summary>
    private const int MaxTypedLength = 2000;

    private const string UppercaseLetters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    private const string Digits = "0123456789";

    /// <summary>Types a text into the target's <see cref="Text"/>.</summary>
    public static void NimbraDOTo(GameObject target, string? end, float duration, string? id) =>
        TweenText(target.Alive()?.GetComponent<Text>()!, end, duration, richText: true, scramble: 0, scrambleChars: null, id, isFoundByTarget: false);

    /// <summary>
    /// Text and Image are both passed on as Graphic, so one helper serves both.
    /// </summary>
    public static void DoTextAlpha(Text target, float end, float duration, string? id) => TweenAlpha(target, end, duration, id);

    public static void DoImageAlpha(Image target, float end, float duration, string? id) => TweenAlpha(target, end, duration, id);

    public static void DoImageColor(Image target, Color end, float duration, string? id) => TweenColor(target, end, duration, id);

    public static void DoTextColor(Text target, Color end, float duration, string? id) => TweenColor(target, end, duration, id);

    /// <summary>
    /// The end is clamped to the range from 0 to 1, so 1.5 fills the image completely and then
    /// stops.
    /// </summary>
    public static void DOImageFillAmount(Image target, float end, float duration, string? id) =>
        NimbraTween.Add(Tween.To(() => target.fillAmount, value => target.fillAmount = value, Mathf.Clamp01(end), duration), id);

    public static void DOAnchorPos(RectTransform target, Vector2 end, float duration, string? id) =>
        NimbraTween.Add(Tween.To(() => target.anchoredPosition, value => target.anchoredPosition = value, end, duration), id);

    /// <summary>
    /// Axis 0 is x; the setter leaves y and z as they are at that moment.
    /// </summary>
    public static Tween DOAnchorPosX(RectTransform target, float end, float duration, bool snapping, string? id) =>
        TweenAxis(target, 0, () => target.anchoredPosition3D, value => target.anchoredPosition3D = value, end, duration, snapping, id);

    public static Tween DOAnchorPosY(RectTransform target, float end, float duration, bool snapping, string? id) =>
        TweenAxis(target, 1, () => target.anchoredPosition3D, value => target.anchoredPosition3D = value, end, duration, snapping, id);

    public static Tween DOAnchorPos3D(RectTransform target, Vector3 end, float duration, bool snapping, string? id) =>
        NimbraTween.Add(Tween.To(() => target.anchoredPosition3D, value => target.anchoredPosition3D = RoundIf(value, snapping), end, duration), id, target);

    /// <summary>
    /// The x of anchoredPosition3D is already what DOAnchorPosX tweens, so both names share one
    /// implementation.
    /// </summary>
    public static Tween DOAnchorPos3DX(RectTransform target, float end, float duration, bool snapping, string? id) =>
        DOAnchorPosX(target, end, duration, snapping, id);

    public static Tween DOAnchorPos3DY(RectTransform target, float end, float duration, bool snapping, string? id) =>
        DOAnchorPosY(target, end, duration, snapping, id);

    public static Tween DOAnchorPos3DZ(RectTransform target, float end, float duration, bool snapping, string? id) =>
        TweenAxis(target, 2, () => target.anchoredPosition3D, value => target.anchoredPosition3D = value, end, duration, snapping, id);

    /// <summary>
    /// Anchors are fractions of the parent, so snapping makes them jump: 0.4 is set as 0 and 0.6 as
    /// 1.
    /// </summary>
    public static Tween DOAnchorMax(RectTransform target, Vector2 end, float duration, bool snapping, string? id) =>
        NimbraTween.Add(Tween.To(() => target.anchorMax, value => target.anchorMax = RoundIf(value, snapping), end, duration), id, target);

    public static Tween DOAnchorMin(RectTransform target, Vector2 end, float duration, bool snapping, string? id) =>
        NimbraTween.Add(Tween.To(() => target.anchorMin, value => target.anchorMin = RoundIf(value, snapping), end, duration), id, target);

    public static Tween DOPivot(RectTransform target, Vector2 end, float duration, string? id) =>
        NimbraTween.Add(Tween.To(() => target.pivot, value => target.pivot = value, end, duration), id, target);

    /// <summary>
    /// The pivot has two components: it is widened to a Vector3 for TweenAxis, and z is dropped
    /// when it is set. It isn't snapped, since rounding would leave only whole pivots.
    /// </summary>
    public static Tween DOPivotX(RectTransform target, float end, float duration, string? id) =>
        TweenAxis(target, 0, () => target.pivot, value => target.pivot = value, end, duration, false, id);

    public static Tween DOPivotY(RectTransform target, float end, float duration, string? id) =>
        TweenAxis(target, 1, () => target.pivot, value => target.pivot = value, end, duration, false, id);

    public static Tween DOSizeDelta(RectTransform target, Vector2 end, float duration, bool snapping, string? id) =>
        NimbraTween.Add(Tween.To(() => target.sizeDelta, value => target.sizeDelta = RoundIf(value, snapping), end, duration), id, target);

    /// <param name="randomness">Has no effect.</param>
    public static Tween DOShakeAnchorPos(
        RectTransform target, float duration, Vector2 strength, int vibrato, float randomness, bool snapping, bool fadeOut, string? id) =>
        NimbraTween.Add(Tween.Shake(() => target.anchoredPosition3D, value => target.anchoredPosition3D = RoundIf(value, snapping),
            strength, duration, vibrato, fadeOut), id, target);

    /// <summary>
    /// Uses the same strength for x and y: 10 becomes (10, 10).
    /// </summary>
    public static Tween DOShakeAnchorPos(
        RectTransform target, float duration, float strength, int vibrato, float randomness, bool snapping, bool fadeOut, string? id) =>
        DOShakeAnchorPos(target, duration, new Vector2(strength, strength), vibrato, randomness, snapping, fadeOut, id);

    /// <summary>
    /// Zero or negative jumps count as one.
    /// </summary>
    public static Tween DOJumpAnchorPos(RectTransform target, Vector2 end, float power, int jumps, float duration, bool snapping, string? id) =>
        NimbraTween.Add(Tween.Jump(() => target.anchoredPosition, value => target.anchoredPosition = RoundIf(value, snapping),
            end, power, Math.Max(1, jumps), duration), id, target);

    /// <summary>
    /// Normalized positions run from 0 to 1, so with snapping the view jumps between the ends
    /// instead of scrolling.
    /// </summary>
    public static Tween DONormalizedPos(ScrollRect target, Vector2 end, float duration, bool snapping, string? id) =>
        NimbraTween.Add(Tween.To(() => target.normalizedPosition, value => target.normalizedPosition = RoundIf(value, snapping), end, duration), id, target);

    public static Tween DOHorizontalNormalizedPos(ScrollRect target, float end, float duration, bool snapping, string? id) =>
        NimbraTween.Add(Tween.To(() => target.horizontalNormalizedPosition, value => target.horizontalNormalizedPosition = RoundIf(value, snapping),
            end, duration), id, target);

    public static Tween DOVerticalNormalizedPos(ScrollRect target, float end, float duration, bool snapping, string? id) =>
        NimbraTween.Add(Tween.To(() => target.verticalNormalizedPosition, value => target.verticalNormalizedPosition = RoundIf(value, snapping),
            end, duration), id, target);

    public static Tween DOValue(Slider target, float end, float duration, bool snapping, string? id) =>
        NimbraTween.Add(Tween.To(() => target.value, value => target.value = RoundIf(value, snapping), end, duration), id, target);

    /// <param name="separator">Whether to separate thousands in the culture's style.</param>
    public static Tween DOCounter(Text target, int start, int end, float duration, bool separator, CultureInfo? culture, string? id)
    {
        // The tween runs over the progress from 0 to 1, not over the number, and this variable is
        // what its getter reads back. Show computes the number in double, since the difference of
        // two ints can overflow: from -2000000000 to 2000000000 it is 4000000000. From 0 to 1000,
        // a progress of 0.5 shows 500.
        var shownProgress = 0f;
        void Show(float progress)
        {
            shownProgress = progress;
            // As a whole number: small negative values would be shown as "-0".
            target.text = ((long)Math.Round(start + ((double)end - start) * progress)).ToString(separator ? "N0" : "F0",
                separator ? culture ?? CultureInfo.InvariantCulture : CultureInfo.InvariantCulture);
        }
        // Shows the start value right away, without waiting for the tween's first step. A
        // destroyed target is skipped, since Show would access it.
        if (target.Alive() is not null)
        {
            Show(0);
        }
        return NimbraTween.Add(Tween.To(() => shownProgress, Show, 1, duration), id, target);
    }

    /// <param name="scramble">Random characters for the untyped rest: 0 none, 1 letters and digits, 2 uppercase, 3 lowercase, 4 digits, 5 given ones.</param>
    public static Tween DOText(Text target, string? end, float duration, bool richText, int scramble, string? scrambleChars, string? id) =>
        TweenText(target, end, duration, richText, scramble, scrambleChars, id, isFoundByTarget: true);

    /// <summary>
    /// Reads the color anew in each step and replaces only its alpha, so a change to red, green or
    /// blue in the meantime is kept.
    /// </summary>
    private static void TweenAlpha(Graphic target, float end, float duration, string? id) =>
        NimbraTween.Add(Tween.To(() => target.color.a, value => target.color = target.color with { a = value }, end, duration), id);

    /// <summary>
    /// Includes alpha, so this and an alpha tween on the same target would overwrite each other.
    /// </summary>
    private static void TweenColor(Graphic target, Color end, float duration, string? id) =>
        NimbraTween.Add(Tween.To(() => target.color, value => target.color = value, end, duration), id);

    private static Tween TweenAxis(
        RectTransform target, int axis, Func<Vector3> get, Action<Vector3> set, float end, float duration, bool snapping, string? id) =>
        NimbraTween.Add(Tween.To(() => get()[axis], value =>
        {
            // The vector is read again in each step, so tweens of different axes can run on one
            // target at the same time without undoing each other.
            var vector = get();
            vector[axis] = RoundIf(value, snapping);
            set(vector);
        }, end, duration), id, target);

    private static Tween TweenText(
        Text target, string? end, float duration, bool richText, int scramble, string? scrambleChars, string? id, bool isFoundByTarget)
    {
        // The old text is captured when the tween is created, not when it first runs. A missing
        // target counts as an empty text, and a null end erases the old one.
        var (before, after, shownProgress) = (target.Alive()?.text ?? "", end ?? "", 0f);
        // Checked before the tween is created, so a rejected text leaves the target unchanged.
        if (after.Length > MaxTypedLength)
        {
            throw new ArgumentException("the text is too long to be typed", nameof(end));
        }
        // A null or empty set turns scrambling off; this covers unknown modes and mode 5 without
        // characters.
        var characters = scramble switch
        {
            1 => UppercaseLetters + UppercaseLetters.ToLowerInvariant() + Digits,
            2 => UppercaseLetters,
            3 => UppercaseLetters.ToLowerInvariant(),
            4 => Digits,
            5 => scrambleChars,
            _ => null,
        };
        // Typing "Hello" over "Goodbye", a progress of 0.4 gives 2 typed characters and shows
        // "Heodbye"; at 1 the rest is dropped and "Hello" remains.
        void Show(float progress)
        {
            shownProgress = progress;
            var typed = (int)MathF.Round(progress * after.Length);
            // A rich text tag is typed as a whole.
            if (richText && typed > 0 && after.LastIndexOf('<', typed - 1) is >= 0 and var open && after.IndexOf('>', open) is var close && close >= typed)
            {
                // In "<b>Hi</b>", one typed character lies within the first tag, which closes at
                // index 2, so 3 are typed. An unclosed "<" gives a close of -1 and is typed like
                // other characters.
                typed = close + 1;
            }
            // Scrambled characters are drawn anew in each step and fill up to the final length:
            // with 2 of 5 typed, 3 are random. Without scrambling, the old text shows through
            // where it is longer than the typed part, until the progress reaches 1.
            var rest = !string.IsNullOrEmpty(characters) ? new string(System.Random.Shared.GetItems<char>(characters, after.Length - typed))
                : before.Length > typed && progress < 1 ? before[typed..]
                : "";
            target.text = after[..typed] + rest;
        }
        // Linear easing types at a constant speed.
        return NimbraTween.Add(Tween.To(() => shownProgress, Show, 1, duration).SetEase(Ease.Linear), id, isFoundByTarget ? target : null);
    }

    /// <summary>
    /// Halves go to the even neighbor: 2.5 becomes 2 and 3.5 becomes 4.
    /// </summary>
    private static float RoundIf(float value, bool snapping) => snapping ? MathF.Round(value) : value;

    private static Vector2 RoundIf(Vector2 value, bool snapping) => snapping ? new Vector2(MathF.Round(value.x), MathF.Round(value.y)) : value;

    private static Vector3 RoundIf(Vector3 value, bool snapping) => NimbraTween.RoundIf(value, snapping);
}
