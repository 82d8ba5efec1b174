using Client.Core;
using Client.Data;
using Client.Presentation;
using Client.Sdk;
using Client.Ui;
using EngineApi.UI;

namespace Client.Bridge;

// What the scripts' screens need beyond the controls: values on their way, grey pictures, copies and children of objects.
public sealed partial class LuaCodeBridge
{
    private const int ScreenMargin = 20;

    /// <summary>One for all greyed pictures.</summary>
    private static Material? _grayMaterial;

    /// <summary>The callback hears of every tap: whether it landed where the element stands now. The answer ends it.</summary>
    public static int RegisterAreaClick(Transform transf, Action<bool> callback) => AreaClick.Ins.AddCheck(transf, callback);

    [Spare] public static void UnRegisterAreaClick(int id) => AreaClick.Ins.CancelCheck(id);

    /// <summary>Pushes an element back into the screen.</summary>
    public static void UIPosCorrect(Transform transf) => AreaClick.Ins.ScreenPosCorrect(transf, ScreenMargin);

    [Spare] public static void BuildNewPos(Transform transf, Vector3 targetPos, Vector3 offset) => AreaClick.BuildNewPos(transf, targetPos, offset);

    public static void ClearAudioInfos() => AudioEffectInfo.ClearAudioInfos();

    public static void RegisterAudioInfo(int audioEventInt, string path, string name, int inQueue, float delayTime) =>
        AudioEffectInfo.RegisterAudioInfo(audioEventInt, path, name, inQueue, delayTime);

    [Spare] public static void RegisterSingletonAudio(string sAudioClipPath, string sAudioClipName, float fDelay) =>
        AudioMgr.RegisterSingletonAudio(sAudioClipPath, sAudioClipName, fDelay);

    public static void PlayUISound(string sAudioClipName) => AudioMgr.PlayUISound(sAudioClipName);

    /// <summary>Over everything, and to its end.</summary>
    [Spare] public static void PlayVideo(string? videoName)
    {
        if (!string.IsNullOrEmpty(videoName) && VideoController.Find(videoName) is { } path)
        {
            FilmScreen.Show(path, canLeave: false);
        }
    }

    public static Tween? DoFadeText(Transform ts, float alpha, float t) => Animate<Text>(ts, text =>
        Tween.To(() => text.color.a, value => text.color = new Color(text.color.r, text.color.g, text.color.b, value), alpha, t));

    /// <summary>Shows whole numbers only.</summary>
    public static Tween? DoNumberText(Transform ts, int from, int to, float t) =>
        Animate<Text>(ts, text => Run(from, to, t, value => text.text = ((int)value).ToString()));

    public static Tween? DoFillAmount(Transform ts, float from, float to, float t) =>
        Animate<Image>(ts, image => Run(from, to, t, value => image.fillAmount = value));

    public static Tween? DoSliderValue(Transform ts, float from, float to, float t) =>
        Animate<Slider>(ts, slider => Run(from, to, t, value => slider.value = value));

    public static Tween To(Action<float> setter, float from, float to, float t) => Run(from, to, t, setter);

    public static Tween DOMove(Transform ts, Vector3 endValue, float duration, int ease) => ts.MoveTo(endValue, duration).SetEase((Ease)ease);

    public static Tween DOLocalMove(Transform ts, Vector3 endValue, float duration, int ease) => ts.LocalMoveTo(endValue, duration).SetEase((Ease)ease);

    public static Tween DOScale(Transform ts, Vector3 endValue, float duration, int ease) => ts.ScaleTo(endValue, duration).SetEase((Ease)ease);

    public static void ShowImageGrayColor(Transform ts, bool flag)
    {
        var image = ts.GetComponent<Image>();
        if (image == null)
        {
            return;
        }
        if (flag && _grayMaterial == null && ShadersLoader.ins?.GetShader("Custom/CameraGray") is { } shader)
        {
            _grayMaterial = new Material(shader) { renderQueue = 3000 };
        }
        image.material = flag ? _grayMaterial : null;
    }

    public static GameObject? GameObjectInstantiate(GameObject? obj, Transform parent, bool stay) =>
        obj == null ? null : Object.Instantiate(obj, parent, stay);

    [Spare] public static void GameObjectDestroy(GameObject? obj) => Object.Destroy(obj);

    [Spare] public static bool TransformDestroyFirstChild(Transform? obj) => obj.DestroyFirstChild();

    [Spare] public static bool TransformDestroyChild(Transform? obj, int index) => obj.DestroyChild(index);

    [Spare] public static Transform? TransformTryGetChild(Transform? obj, int index) => obj.TryGetChild(index);

    public static void ForceRebuildLayoutImmediate(RectTransform layoutRoot) => LayoutRebuilder.ForceRebuildLayoutImmediate(layoutRoot);

    /// <param name="uniform">Puts it right where its parent is, in its own size.</param>
    [Spare] public static GameObject? CreateEffect(string folder, string effectPath, Transform parent, bool uniform)
    {
        var effect = EffectsLoader.ins?.LoadAndInstantiate<GameObject>(folder, effectPath);
        if (effect == null)
        {
            return null;
        }
        effect.transform.SetParent(parent);
        if (uniform)
        {
            effect.transform.localPosition = Vector3.zero;
            effect.transform.localScale = Vector3.one;
        }
        return effect;
    }

    /// <summary>Seconds; 0 when the animator has no clip of that name.</summary>
    [Spare] public static float GetClipLength(Animator? animator, string? clipName) =>
        animator == null ? 0 : animator.controller?.animationClips.FirstOrDefault(clip => clip.name == clipName)?.length ?? 0;

    private static Tween? Animate<T>(Transform ts, Func<T, Tween> start) where T : Component =>
        ts.GetComponent<T>() is { } part ? start(part).SetTarget(part) : null;

    private static Tween Run(float from, float to, float seconds, Action<float> setter) => Tween.To(() => from, setter, to, seconds);
}
