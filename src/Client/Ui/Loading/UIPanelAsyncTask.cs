using Client.Core;

namespace Client.Ui;

/// <summary>Calls queued functions, one in each frame, and can remove itself when it has been idle for a while.</summary>
public sealed class UIPanelAsyncTask : ScriptBehaviour
{
    private readonly Queue<VoidFuncVoid> _queue = [];
    private float _maxIdleSeconds = 1;
    private bool _autoDestroy;
    private float _idleSeconds;

    /// <param name="auto_stop">Ignored, kept for callers: no function runs after this component is destroyed.</param>
    public void AddTask(VoidFuncVoid? cb, bool auto_stop = true)
    {
        if (this != null && cb is not null)
        {
            _queue.Enqueue(cb);
        }
    }

    public void Clear() => _queue.Clear();

    public void SetAutoDestroy(float limit) => (_maxIdleSeconds, _autoDestroy) = (limit, true);

    public bool HasAnyTask() => this != null && _queue.Count > 0;

    protected override void Update()
    {
        if (_queue.TryDequeue(out var task))
        {
            _idleSeconds = 0;
            task();
        }
        else if (_autoDestroy && (_idleSeconds += Time.deltaTime) > _maxIdleSeconds)
        {
            // Immediately, so that functions added later in this frame get a new component.
            DestroyImmediate(this);
        }
    }

    protected override void OnDestroy() => _queue.Clear();
}
