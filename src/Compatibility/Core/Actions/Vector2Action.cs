namespace Client.Core;

/// <summary>Changes a pair of x and y linearly from its current value to an end value.</summary>
public abstract class Vector2Action : Actions
{
    public float start_x;
    public float end_x;
    public float current_x;
    public float start_y;
    public float end_y;
    public float current_y;

    /// <summary>The animated value.</summary>
    protected abstract Vector2 Value { get; set; }

    public override void OnEnter() => (start_x, start_y) = (Value.x, Value.y);

    public override void UpdateMS()
    {
        current_x = start_x + (end_x - start_x) * Progress;
        current_y = start_y + (end_y - start_y) * Progress;
        Value = new Vector2(current_x, current_y);
    }

    public override void OnExit() => Value = new Vector2(end_x, end_y);

    protected static T Add<T>(GameObject target, float time, float x, float y) where T : Vector2Action
    {
        var action = Add<T>(target, time);
        (action.end_x, action.end_y) = (x, y);
        return action;
    }

    /// <summary>Treats the end as an offset from the start.</summary>
    protected void MakeEndRelative()
    {
        end_x += start_x;
        end_y += start_y;
    }
}
