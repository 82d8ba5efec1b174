namespace Client.MapObjects;

/// <summary>Takes what it is on out of the level.</summary>
public sealed class KingCarrier : ScriptBehaviour
{
    protected override void Start() => transform.position = new Vector3(999, 999, 999);
}
