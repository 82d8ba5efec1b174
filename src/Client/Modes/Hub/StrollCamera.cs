using Client.Player;

namespace Client.Modes;

/// <summary>Goes along with the player's fighter through the town, ahead of them in the way that they run, and stops at its ends.</summary>
public sealed class StrollCamera : ScriptBehaviour
{
    private const float Ahead = 0.35f;

    /// <summary>Seconds to get nearly there.</summary>
    public float lag = 0.5f;

    /// <summary>How far it goes to each side.</summary>
    public float reach = 13.5f;

    /// <summary>Where it stands when the fighter is on the ground, and how high it follows them.</summary>
    public Vector2 heights = new(4, 9);

    protected override void LateUpdate()
    {
        if (PlayerRootScript.self is not { } fighter || fighter.info.isNotAlive)
        {
            return;
        }
        var body = fighter.hipRig;
        var wanted = new Vector3(transform.position.x,
            Math.Clamp(body.position.y + 1, heights.x, heights.y),
            Math.Clamp(body.position.z + body.velocity.z * Ahead, -reach, reach));
        transform.position = Vector3.Lerp(transform.position, wanted, 1 - MathF.Exp(-3 * Time.deltaTime / lag));
    }
}
