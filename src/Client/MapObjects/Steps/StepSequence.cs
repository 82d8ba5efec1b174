using System.Collections;

namespace Client.MapObjects;

/// <summary>Runs steps one after the other, each for its own time. The host's command is the index of the step.</summary>
public abstract class StepSequence : SyncableMapObject
{
    private const float MinWaitTime = 0.01f;

    /// <summary>Seconds until the first step.</summary>
    public float startTime;

    /// <summary>Begins again after the last step.</summary>
    public bool isLoop = true;

    private int _currentIndex = -1;
    private Coroutine? _running;

    protected abstract int StepCount { get; }

    protected virtual bool CanRunStep => true;

    /// <summary>Does the step and returns its duration in seconds.</summary>
    protected abstract float ExecuteStep(int index);

    protected override void OnStart()
    {
        mSyncMapObjectType = SyncMapObjectType.Cmd;
        StartCoroutine(StartFirstStep());
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        _currentIndex = cmd;
        _running?.Stop();
        _running = CanRunStep ? StartCoroutine(RunStep()) : null;
    }

    private IEnumerator StartFirstStep()
    {
        if (startTime > 0)
        {
            yield return new WaitForSeconds(startTime);
        }
        // Waits until the level runs (IsActive): before that, the other clients would drop the command.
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
        var time = ExecuteStep(_currentIndex);
        // Steps without a duration take one frame, or a loop of them would hang the game.
        yield return time > MinWaitTime ? new WaitForSeconds(time) : null;
        // The host's next command stops this coroutine. If the host leaves, this client may take over and send it.
        while (!IsHost)
        {
            yield return null;
        }
        _currentIndex++;
        SendMapCustomCmd(isLoop && _currentIndex >= StepCount ? 0 : _currentIndex);
    }
}
