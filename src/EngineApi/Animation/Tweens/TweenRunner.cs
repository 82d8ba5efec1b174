namespace EngineApi;

/// <summary>Updates all running tweens.</summary>
internal sealed class TweenRunner
{
    private readonly List<Tween> _tweens = [];
    private int _seed;

    public void Add(Tween tween) => _tweens.Add(tween);

    /// <summary>Separate from the game's random numbers: visual effects must not change the course of the game.</summary>
    public int NextSeed() => ++_seed;

    public void Advance(float scaled, float unscaled)
    {
        using var scriptTimeCharge = new ScriptTimeCharge();
        // Callbacks may start new tweens, which then run in this frame already.
        for (var i = 0; i < _tweens.Count; i++)
        {
            var tween = _tweens[i];
            // Tweens of a plug-in that has used up its time have to wait.
            if (tween.isPaused || tween.isInSequence || !tween.isActive || !scriptTimeCharge.TryChargeTo(tween.chargedSandbox))
            {
                continue;
            }
            try
            {
                if (tween.HasLostTarget)
                {
                    tween.Kill();
                }
                else
                {
                    tween.Advance(tween.isUnscaled ? unscaled : scaled);
                }
            }
            catch (Exception e)
            {
                Debug.LogException(e, tween.target as Object);
                tween.Kill();
            }
        }
        _tweens.RemoveAll(static tween => !tween.isActive || tween.isInSequence);
    }

    /// <summary>Calls the action for all active tweens with this id or target, null for any; returns their number. Leaves out the parts of sequences.</summary>
    public int ForEach(object? idOrTarget, Action<Tween> action)
    {
        var found = 0;
        for (var i = 0; i < _tweens.Count; i++)
        {
            var tween = _tweens[i];
            if (tween.isActive && !tween.isInSequence && (idOrTarget is null || ReferenceEquals(tween.target, idOrTarget) || idOrTarget.Equals(tween.id)))
            {
                found++;
                action(tween);
            }
        }
        return found;
    }
}
