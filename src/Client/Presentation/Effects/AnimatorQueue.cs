namespace Client.Presentation;

/// <summary>Plays states one after the other, one a frame, so that the same one can begin anew.</summary>
public sealed class AnimatorQueue : ScriptBehaviour
{
    private readonly Queue<string> queue = new();
    private Animator? ani;

    /// <summary>Of more than so many waiting states the oldest are dropped.</summary>
    public int queueSize = 2;

    public void Play(string aniName)
    {
        if (ani == null || string.IsNullOrEmpty(aniName))
        {
            return;
        }
        while (queue.Count > 0 && queue.Count >= queueSize)
        {
            queue.Dequeue();
        }
        queue.Enqueue(aniName);
    }

    protected override void Awake() => ani = GetComponentInChildren<Animator>();

    protected override void Update()
    {
        if (queue.TryDequeue(out var state) && ani != null)
        {
            ani.Play(state);
        }
    }
}
