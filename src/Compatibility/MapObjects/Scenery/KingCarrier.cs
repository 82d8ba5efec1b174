namespace Client.MapObjects;

/// <summary>Moves its object out of the level.</summary>
public sealed class KingCarrier : ScriptBehaviour
{
    protected override void Start() => transform.position = new Vector3(999, 999, 999);
}
