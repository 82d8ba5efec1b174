namespace Client.Core;

/// <summary>
/// Runs a job on a thread of its own, at once, and waits for its end. The job must not touch engine objects or scripts.
/// </summary>
public sealed class WaitForThreadJob : UserTypeWait
{
    private volatile bool _isDone;

    public WaitForThreadJob(VoidFuncVoid job)
    {
        new Thread(() => Run(job)) { Name = "Job" }.Start();
    }

    /// <summary>The exception that has ended the job, if it failed; known once the wait is over.</summary>
    public Exception? Error { get; private set; }

    public override bool Loop() => !_isDone;

    private void Run(VoidFuncVoid job)
    {
        try
        {
            job();
        }
        catch (Exception e)
        {
            Error = e;
            Debug.LogException(e);
        }
        finally
        {
            _isDone = true;
        }
    }
}
