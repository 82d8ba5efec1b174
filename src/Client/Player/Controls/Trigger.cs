namespace Client.Player;

/// <summary>A button that attacks wait for. It remembers how long it was held until an attack has used that up.</summary>
public sealed class Trigger
{
    /// <summary>Even the shortest tap counts.</summary>
    private const float Tap = 0.001f;

    public bool IsDown { get; private set; }

    public float DragTime { get; private set; }

    public void Press(float alreadyHeld = Tap)
    {
        IsDown = true;
        DragTime = alreadyHeld;
    }

    public void Release() => IsDown = false;

    /// <summary>Lets it go without an attack.</summary>
    public void Cancel()
    {
        IsDown = false;
        DragTime = 0;
    }

    public void ResetDragTime() => DragTime = 0;

    public void Run(float dt)
    {
        if (IsDown)
        {
            DragTime += dt;
        }
    }
}
