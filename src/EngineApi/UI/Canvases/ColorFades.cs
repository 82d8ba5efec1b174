/*
 * Blends the color of each listed renderer from a start to a target color as time passes. Start
 * adds an entry, Step advances the entries and drops finished ones, and Stop drops one early,
 * leaving the color as it is. Start calls Stop first, so a renderer has at most one entry, and the
 * searches can end at the first match.
 */
using System.Runtime.InteropServices;

namespace EngineApi.UI;

/// <summary>The color fades that are running.</summary>
internal sealed class ColorFades
{
    private readonly List<Fade> _fades = [];

    private struct Fade
    {
        public CanvasRenderer target;
        public Color from;
        public Color to;
        public float duration;
        public float elapsed;
        public bool ignoreTimeScale;
    }

    /// <summary>Replaces any running fade of the renderer.</summary>
    public void Start(CanvasRenderer renderer, Color to, float duration, bool ignoreTimeScale)
    {
        Stop(renderer);
        // Sets the color at once; a duration of zero would otherwise become the divisor in Step.
        if (duration <= 0 || !renderer.gameObject.activeInHierarchy)
        {
            renderer.SetColor(to);
            return;
        }
        if (renderer.GetColor() != to)
        {
            // Starts from the present color, so a fade that replaces another goes on without a
            // jump.
            _fades.Add(new Fade { target = renderer, from = renderer.GetColor(), to = to, duration = duration, ignoreTimeScale = ignoreTimeScale });
        }
    }

    public void Stop(CanvasRenderer renderer)
    {
        for (var i = 0; i < _fades.Count; i++)
        {
            if (ReferenceEquals(_fades[i].target, renderer))
            {
                _fades.RemoveAt(i);
                return;
            }
        }
    }

    /// <summary>The color that the renderer is fading to, or else its present one.</summary>
    public Color GetTargetColor(CanvasRenderer renderer)
    {
        foreach (ref readonly var fade in CollectionsMarshal.AsSpan(_fades))
        {
            if (ReferenceEquals(fade.target, renderer))
            {
                return fade.to;
            }
        }
        return renderer.GetColor();
    }

    public void Step()
    {
        // Runs backward so that removing an entry doesn't make the loop skip another.
        for (var i = _fades.Count - 1; i >= 0; i--)
        {
            // Refers to the entry in the list itself; in a copy, the elapsed time would be lost.
            ref var fade = ref CollectionsMarshal.AsSpan(_fades)[i];
            if (fade.target == null)
            {
                _fades.RemoveAt(i);
                continue;
            }
            fade.elapsed += fade.ignoreTimeScale ? Time.unscaledDeltaTime : Time.deltaTime;
            fade.target.SetColor(Color.Lerp(fade.from, fade.to, fade.elapsed / fade.duration));
            if (fade.elapsed >= fade.duration)
            {
                _fades.RemoveAt(i);
            }
        }
    }
}
