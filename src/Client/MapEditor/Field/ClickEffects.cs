using Client.Data;
using Client.Presentation;

namespace Client.MapEditor;

/// <summary>The sparkle and the sound where a piece was added or removed. The effects are pooled, since a stroke of the pen shows many.</summary>
internal sealed class ClickEffects
{
    /// <summary>Added to the x of the piece, so that the sparkle is in front of it.</summary>
    private const float Depth = -100;

    private readonly List<GameObject> _idle = [];
    private int _lastSoundFrame;

    public ClickEffects() => RecyleClickEffectAfterTime.Release = _idle.Add;

    public void Play(Vector3 position)
    {
        _idle.RemoveAll(static effect => effect == null);
        var effect = _idle.Count > 0 ? _idle[^1] : EffectsLoader.ins?.LoadBattle("Effect_add_remove_obj");
        if (effect != null)
        {
            _idle.Remove(effect);
            effect.transform.position = new Vector3(position.x + Depth, position.y, position.z);
            effect.SetActive(true);
            OneShotEffect.Restart(effect.transform);
        }
        // A fast stroke places many pieces in a frame: one sound is enough for all.
        if (_lastSoundFrame != Time.frameCount)
        {
            _lastSoundFrame = Time.frameCount;
            UISounds.Play("ui_pop");
        }
    }
}
