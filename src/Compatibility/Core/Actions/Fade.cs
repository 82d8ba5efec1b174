using EngineApi.UI;

namespace Client.Core;

/// <summary>
/// Changes the alpha of a graphic by a step in each frame. The steps fit 60 frames a second and a duration of one second: a shorter fade ends with a
/// jump, and a longer one reaches its last value early.
/// </summary>
public abstract class Fade : Actions
{
    private const float FrameRate = 60;

    public float current_a;

    private Graphic? _target;
    private float _alphaStep;
    private Color _originalColor = Color.white;

    /// <summary>The alpha at the end; the steps lead towards it.</summary>
    protected abstract float TargetAlpha { get; }

    public override void OnEnter()
    {
        if (_target != null)
        {
            _originalColor = _target.color;
        }
    }

    public override void UpdateMS()
    {
        current_a += _alphaStep;
        if (_target != null)
        {
            Show(_target.color, current_a);
        }
    }

    public override void OnExit() => Show(_originalColor, TargetAlpha);

    /// <summary>Gives a running fade of the same type the new duration; adds a fade if none runs.</summary>
    protected static T Begin<T>(Graphic graphic, float time, float alphaChange) where T : Fade
    {
        var fade = Array.Find(graphic.GetComponents<T>(), static fade => !fade.IsOver);
        if (fade == null)
        {
            fade = graphic.gameObject.AddComponent<T>();
        }
        fade._target = graphic;
        fade.MAX_TIME = time;
        fade._alphaStep = time / FrameRate * alphaChange;
        return fade;
    }

    private void Show(Color color, float alpha)
    {
        if (_target != null)
        {
            _target.color = new Color(color.r, color.g, color.b, alpha);
        }
    }
}

public sealed class FadeIn : Fade
{
    /// <summary>Only there for scripts: the fade always ends fully visible.</summary>
    public float target_a = 1;

    protected override float TargetAlpha => 1;

    public static Actions Create(Graphic graphic, float time) => Begin<FadeIn>(graphic, time, 1);
}

public sealed class FadeOut : Fade
{
    public FadeOut() => current_a = 1;

    protected override float TargetAlpha => 0;

    public static Actions Create(Graphic graphic, float time)
    {
        var fade = Begin<FadeOut>(graphic, time, -graphic.color.a);
        fade.current_a = graphic.color.a;
        return fade;
    }
}
