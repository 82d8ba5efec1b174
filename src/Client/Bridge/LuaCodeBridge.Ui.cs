/*
 * Gives scripts helpers for the objects of their screens. The tweens for text, images and sliders
 * go through Animate, which looks up the component and returns null if the object lacks it. Except
 * for the fade, they then use Run, which feeds a setter with values from a given start. Moves and
 * scalings work on the transform itself and take their easing as a number. One gray material is
 * kept between calls, made when it is first needed.
 */
using Client.Data;
using Client.Presentation;
using Client.Ui;
using EngineApi.UI;

namespace Client.Bridge;

// Helpers for the scripts' screens: click areas, sounds, tweens, gray images, and copies of objects.
public sealed partial class LuaCodeBridge
{
    private const int ScreenMargin = 20;

    /// <summary>Shared by all gray images.</summary>
    private static Material? _grayMaterial;

    /// <summary>Calls back at every click with whether it hit the element. Returns an id for unregistering.</summary>
    public static int RegisterAreaClick(Transform transf, Action<bool> callback) => AreaClick.Ins.AddCheck(transf, callback);

    /// <summary>Pushes an element back into the screen.</summary>
    public static void UIPosCorrect(Transform transf) => AreaClick.Ins.ScreenPosCorrect(transf, ScreenMargin);

    public static void ClearAudioInfos() => AudioEffectInfo.ClearAudioInfos();

    public static void RegisterAudioInfo(int audioEventInt, string path, string name, int isQueued, float delayTime) =>
        AudioEffectInfo.RegisterAudioInfo(audioEventInt, path, name, isQueued, delayTime);

    public static void PlayUISound(string sAudioClipName) => AudioMgr.PlayUISound(sAudioClipName);

    /// <summary>
    /// The start is read from the text itself, so a fade begins at the alpha that is there now. The
    /// setter replaces only alpha and rereads the other channels, so a color change during the fade
    /// survives.
    /// </summary>
    public static Tween? DoFadeText(Transform ts, float alpha, float t) => Animate<Text>(ts, text =>
        Tween.To(() => text.color.a, value => text.color = new Color(text.color.r, text.color.g, text.color.b, value), alpha, t));

    /// <summary>Shows whole numbers only.</summary>
    public static Tween? DoNumberText(Transform ts, int from, int to, float t) =>
        Animate<Text>(ts, text => Run(from, to, t, value => text.text = ((int)value).ToString()));

    /// <summary>
    /// Starts at the given value, whatever the image shows at the time of the call.
    /// </summary>
    public static Tween? DoFillAmount(Transform ts, float from, float to, float t) =>
        Animate<Image>(ts, image => Run(from, to, t, value => image.fillAmount = value));

    public static Tween? DoSliderValue(Transform ts, float from, float to, float t) =>
        Animate<Slider>(ts, slider => Run(from, to, t, value => slider.value = value));

    /// <summary>
    /// Sets no target, as there is no component to tie the tween to: the script has just the
    /// returned tween to control it by.
    /// </summary>
    public static Tween To(Action<float> setter, float from, float to, float t) => Run(from, to, t, setter);

    /// <summary>
    /// The number is cast to Ease without a check, so scripts must use that enum's values.
    /// </summary>
    public static Tween DOMove(Transform ts, Vector3 endValue, float duration, int ease) => ts.MoveTo(endValue, duration).SetEase((Ease)ease);

    public static Tween DOLocalMove(Transform ts, Vector3 endValue, float duration, int ease) => ts.LocalMoveTo(endValue, duration).SetEase((Ease)ease);

    public static Tween DOScale(Transform ts, Vector3 endValue, float duration, int ease) => ts.ScaleTo(endValue, duration).SetEase((Ease)ease);

    public static void ShowImageGrayColor(Transform ts, bool isGray)
    {
        var image = ts.GetComponent<Image>();
        if (image == null)
        {
            return;
        }
        // Without a loader or shader the material stays null, and the next request for gray tries
        // again.
        if (isGray && _grayMaterial == null && ShadersLoader.ins?.GetShader("Custom/CameraGray") is { } shader)
        {
            _grayMaterial = new Material(shader) { renderQueue = 3000 };
        }
        // Null gives the image its default material, so it shows in color, also when gray was
        // asked for but no shader was found.
        image.material = isGray ? _grayMaterial : null;
    }

    public static GameObject? GameObjectInstantiate(GameObject? obj, Transform parent, bool worldPositionStays) =>
        obj == null ? null : Object.Instantiate(obj, parent, worldPositionStays);

    public static void ForceRebuildLayoutImmediate(RectTransform layoutRoot) => LayoutRebuilder.ForceRebuildLayoutImmediate(layoutRoot);

    /// <summary>
    /// Makes the component the tween's target, so that the tween can be found by it.
    /// </summary>
    private static Tween? Animate<T>(Transform ts, Func<T, Tween> start) where T : Component =>
        ts.GetComponent<T>() is { } part ? start(part).SetTarget(part) : null;

    private static Tween Run(float from, float to, float seconds, Action<float> setter) => Tween.To(() => from, setter, to, seconds);
}
