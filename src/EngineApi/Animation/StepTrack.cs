/*
 * Converts the key values once when constructed; Apply then looks for the last key that is due and
 * calls the setter only when that key changes.
 */
namespace EngineApi;

/// <summary>Animates a member whose values can't be interpolated: a bool, a sprite, a text.</summary>
internal sealed class StepTrack(object owner, AnimationKeys keys, Type type, Action<object, object?> set) : AnimationTrack(owner)
{
    private readonly (float Time, object? Value)[] _keys = [.. keys.Keys.Select(key => (key.Time, TemplateValues.Read(type, key.Value)))];
    private int _shownIndex;

    /// <summary>
    /// Matches no key, so the next Apply sets the value even if it was shown before.
    /// </summary>
    public override void Begin() => _shownIndex = -1;

    public override void Apply(float time, float weight)
    {
        var dueIndex = 0;
        while (dueIndex + 1 < _keys.Length && _keys[dueIndex + 1].Time <= time)
        {
            dueIndex++;
        }
        if (dueIndex != _shownIndex)
        {
            _shownIndex = dueIndex;
            set(owner, _keys[dueIndex].Value);
        }
    }
}
