namespace Client.MapObjects;

/// <summary>Moves along its forward axis. Each client simulates it by itself.</summary>
public sealed class MapObjectMoveForward : ScriptBehaviour
{
    public float speed = 10;

    protected override void FixedUpdate() => transform.position += transform.forward * (Time.fixedDeltaTime * speed);
}

/// <summary>Marks objects of a level that can be bumped into; it does nothing.</summary>
public sealed class MapObjectCollision : ScriptBehaviour;
