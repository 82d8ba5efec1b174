namespace Client.Presentation;

/// <summary>Plays animator states in the order of the calls, one per frame, so that each is shown unless too many wait.</summary>
public sealed class AnimatorQueue : ScriptBehaviour
{
    private readonly Queue<string> _queue = new();
    private Animator? _animator;

    /// <summary>How many states can wait; when there are more, the oldest are dropped.</summary>
    public int queueSize = 2;

    public void Play(string aniName)
    {
        if (_animator == null || string.IsNullOrEmpty(aniName))
        {
            return;
        }
        while (_queue.Count > 0 && _queue.Count >= queueSize)
        {
            _queue.Dequeue();
        }
        _queue.Enqueue(aniName);
    }

    protected override void Awake() => _animator = GetComponentInChildren<Animator>();

    protected override void Update()
    {
        if (_queue.TryDequeue(out var state) && _animator != null)
        {
            _animator.Play(state);
        }
    }
}
