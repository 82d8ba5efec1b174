using System.Runtime.InteropServices;

namespace EngineApi.UI;

/// <summary>The colour fades that are running.</summary>
internal sealed class ColorFades
{
    private readonly List<Fade> _fades = [];

    private struct Fade
    {
        public CanvasRenderer target;
        public Color from;
        public Color to;
        public float duration;
        public float passed;
        public bool ignoreTimeScale;
    }

    /// <summary>Replaces any running fade of the renderer.</summary>
    public void Start(CanvasRenderer target, Color to, float duration, bool ignoreTimeScale)
    {
        Stop(target);
        if (duration <= 0 || !target.gameObject.activeInHierarchy)
        {
            target.SetColor(to);
            return;
        }
        if (target.GetColor() != to)
        {
            _fades.Add(new Fade { target = target, from = target.GetColor(), to = to, duration = duration, ignoreTimeScale = ignoreTimeScale });
        }
    }

    public void Stop(CanvasRenderer target)
    {
        for (var i = 0; i < _fades.Count; i++)
        {
            if (ReferenceEquals(_fades[i].target, target))
            {
                _fades.RemoveAt(i);
                return;
            }
        }
    }

    /// <summary>The colour that the renderer is fading to, or else its present one.</summary>
    public Color GoalOf(CanvasRenderer target)
    {
        foreach (ref readonly var fade in CollectionsMarshal.AsSpan(_fades))
        {
            if (ReferenceEquals(fade.target, target))
            {
                return fade.to;
            }
        }
        return target.GetColor();
    }

    public void Step()
    {
        for (var i = _fades.Count - 1; i >= 0; i--)
        {
            ref var fade = ref CollectionsMarshal.AsSpan(_fades)[i];
            if (fade.target == null)
            {
                _fades.RemoveAt(i);
                continue;
            }
            fade.passed += fade.ignoreTimeScale ? Time.unscaledDeltaTime : Time.deltaTime;
            fade.target.SetColor(Color.Lerp(fade.from, fade.to, fade.passed / fade.duration));
            if (fade.passed >= fade.duration)
            {
                _fades.RemoveAt(i);
            }
        }
    }
}
