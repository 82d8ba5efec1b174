namespace Client.MapObjects;

/// <summary>An actor that walks back and forth, and turns round where there is no ground ahead.</summary>
public interface IWalksOnLedges
{
    /// <summary>Whether there is ground to its left.</summary>
    bool LeftMove { set; }

    /// <summary>Whether there is ground to its right.</summary>
    bool RightMove { set; }
}

/// <summary>
/// On a trigger beside an actor, which is its parent object: tells the actor whether there is ground on that side. Anything in the trigger counts as ground,
/// even a fighter.
/// </summary>
public sealed class CliffChecker : ScriptBehaviour
{
    /// <summary>The side of the actor: "left", or any other value for right.</summary>
    public string Forward = "";

    private IWalksOnLedges? _walker;

    protected override void Awake() => _walker = transform.parent?.GetComponent<IWalksOnLedges>();

    protected override void OnTriggerEnter(Collider other) => ReportGround(true);

    protected override void OnTriggerStay(Collider other) => ReportGround(true);

    protected override void OnTriggerExit(Collider other) => ReportGround(false);

    private void ReportGround(bool hasGround)
    {
        if (_walker is null)
        {
            return;
        }
        if (Forward == "left")
        {
            _walker.LeftMove = hasGround;
        }
        else
        {
            _walker.RightMove = hasGround;
        }
    }
}
