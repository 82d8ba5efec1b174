using Client.Multiplayer;

namespace Client.Player;

/// <summary>Applies impulses to characters and objects. Only the host does so; it sends impulses on characters to the other clients.</summary>
public static class BodyPush
{
    /// <summary>The highest speed that an impulse gives a body. An impulse that is meant for a whole fighter would tear a light limb away.</summary>
    private const float MaxSpeedChange = 60;

    public static Vector3 ClampImpulse(Rigidbody body, Vector3 impulse) => Vector3.ClampMagnitude(impulse, MaxSpeedChange * body.mass);

    public static void AddImpulse(Rigidbody body, Vector3 impulse)
    {
        if (!IBattleConnection.Live.IsHost)
        {
            return;
        }
        impulse = ClampImpulse(body, impulse);
        if (body.GetComponent<RigidBodyIdentMapping>() is { } mapping && body.transform.root.GetComponent<SyncablePlayer>() is { } character)
        {
            character.SendPlayerAddForce(mapping.Index, impulse, ForceMode.Impulse);
        }
        body.AddForce(impulse, ForceMode.Impulse);
    }
}
