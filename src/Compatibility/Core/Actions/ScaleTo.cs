/*
 * Animates the x and y of an object's local scale, with the timing and interpolation inherited
 * from Vector2Action. ScaleTo treats the given pair as the final scale, ScaleBy as an offset from
 * the scale at the start.
 */
namespace Client.Core;

/// <summary>Scales to a local scale; z becomes 1.</summary>
public class ScaleTo : Vector2Action
{
    protected override Vector2 Value
    {
        get => new(transform.localScale.x, transform.localScale.y);
        set => transform.localScale = new Vector3(value.x, value.y, 1);
    }

    public static Actions Create(GameObject target, float time, float x, float y) => Add<ScaleTo>(target, time, x, y);

    public static Actions Create(GameObject target, float time, float xy) => Create(target, time, xy, xy);
}

/// <summary>Adds an amount to the scale.</summary>
public sealed class ScaleBy : ScaleTo
{
    public override void OnEnter()
    {
        base.OnEnter();
        // Needs the start values that base.OnEnter has just read: from scale 2, an amount of 0.5
        // ends at 2.5.
        MakeEndRelative();
    }

    public static new Actions Create(GameObject target, float time, float x, float y) => Add<ScaleBy>(target, time, x, y);

    public static new Actions Create(GameObject target, float time, float xy) => Create(target, time, xy, xy);
}
