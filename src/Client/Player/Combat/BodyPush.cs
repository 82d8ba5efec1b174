using Client.Links;

namespace Client.Player;

/// <summary>Pushes on characters and things. The host gives them, and tells the others about those on characters.</summary>
public static class BodyPush
{
    /// <summary>A light limb would be torn away by a push that is meant for a whole fighter.</summary>
    private const float FastestLimb = 60;

    public static Vector3 Fit(Rigidbody body, Vector3 impulse) => Vector3.ClampMagnitude(impulse, FastestLimb * body.mass);

    public static void Impulse(Rigidbody body, Vector3 impulse)
    {
        if (!IBattleLink.Live.IsHost)
        {
            return;
        }
        impulse = Fit(body, impulse);
        if (body.GetComponent<RigidBodyIdentMapping>() is { } number && body.transform.root.GetComponent<SyncablePlayer>() is { } character)
        {
            character.SendPlayerAddForce(number.Index, impulse, ForceMode.Impulse);
        }
        body.AddForce(impulse, ForceMode.Impulse);
    }
}
