namespace Client.Core;

/// <summary>Moves to a local position.</summary>
public class MoveTo : Vector2Action
{
    // The object keeps this depth until the end, whatever else moves it.
    private float _z;

    protected override Vector2 Value
    {
        get => new(transform.localPosition.x, transform.localPosition.y);
        set => transform.localPosition = new Vector3(value.x, value.y, _z);
    }

    public static Actions Create(GameObject target, float time, float x, float y) => Move<MoveTo>(target, time, x, y);

    public static Actions Create(GameObject target, float time, float xy) => Create(target, time, xy, xy);

    /// <summary>Sets the end position, but leaves the depth as it is by then.</summary>
    public override void OnExit()
    {
        _z = transform.localPosition.z;
        base.OnExit();
    }

    protected static T Move<T>(GameObject target, float time, float x, float y) where T : MoveTo
    {
        var action = Add<T>(target, time, x, y);
        action._z = target.transform.localPosition.z;
        return action;
    }
}

public sealed class MoveBy : MoveTo
{
    public override void OnEnter()
    {
        base.OnEnter();
        MakeEndRelative();
    }

    public static new Actions Create(GameObject target, float time, float x, float y) => Move<MoveBy>(target, time, x, y);

    public static new Actions Create(GameObject target, float time, float xy) => Create(target, time, xy, xy);
}
