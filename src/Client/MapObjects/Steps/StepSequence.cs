using System.Collections;

namespace Client.MapObjects;

/// <summary>Does one thing after the other, each for its time. The command of the host is the number of the step.</summary>
public abstract class StepSequence : SyncableMapObject
{
    private const float NoTime = 0.01f;

    /// <summary>Seconds until the first step.</summary>
    public float startTime;

    /// <summary>Begins again after the last step.</summary>
    public bool isLoop = true;

    private int _currentIndex = -1;
    private Coroutine? _step;

    protected abstract int StepCount { get; }

    protected virtual bool CanRun => true;

    /// <summary>Does the step and tells how long it lasts.</summary>
    protected abstract float DoStep(int index);

    protected override void OnStart()
    {
        mSyncMapObjectType = SyncMapObjectType.Cmd;
        StartCoroutine(Begin());
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        _currentIndex = cmd;
        _step?.Stop();
        _step = CanRun ? StartCoroutine(RunStep()) : null;
    }

    private IEnumerator Begin()
    {
        if (startTime > 0)
        {
            yield return new WaitForSeconds(startTime);
        }
        // Other machines hear nothing of a level before it runs there.
        while (!(IsHost && IsActive) && _currentIndex < 0)
        {
            yield return null;
        }
        if (_currentIndex < 0)
        {
            SendMapCustomCmd(0);
        }
    }

    private IEnumerator RunStep()
    {
        if (_currentIndex < 0 || _currentIndex >= StepCount)
        {
            yield break;
        }
        var time = DoStep(_currentIndex);
        // Steps without a time follow one another at once, but a ring of them must not hang the game.
        yield return time > NoTime ? new WaitForSeconds(time) : null;
        // The host's next command ends this. If there is no host any more, it may be this machine soon.
        while (!IsHost)
        {
            yield return null;
        }
        _currentIndex++;
        SendMapCustomCmd(isLoop && _currentIndex >= StepCount ? 0 : _currentIndex);
    }
}
