using Client.MapObjects;
using Client.Weapons;

namespace Client.Player;

/// <summary>Detects ground and walls by the contacts of one of a character's bodies.</summary>
public sealed class PlayerTerrainCollisionDetector : ScriptBehaviour
{
    // The y component of a contact normal that leans 76 degrees, and of one that leans 95 degrees.
    private const float MinGroundNormalY = 0.2419f;
    private const float MinWallNormalY = -0.0872f;

    /// <summary>True if the body touched ground in the last physics step.</summary>
    [NotCloned]
    public bool IsInTerrain;

    /// <summary>The point of the last contact with the ground.</summary>
    [NotCloned]
    public Vector3 detectPos;

    /// <summary>How fast the ground moves at that point.</summary>
    [NotCloned]
    public Vector3 groundVelocity;

    /// <summary>True if the ground isn't a loose object.</summary>
    [NotCloned]
    public bool isFirm;

    /// <summary>True after any contact with ground since the last <see cref="Refresh"/>, in spite of the name not only after a new one.</summary>
    [NotCloned]
    public bool changed;

    [NotCloned]
    public PlayerInfo info = null!;

    /// <summary>Forgets the ground unless the body has touched it in the last physics step.</summary>
    public void Refresh()
    {
        IsInTerrain = changed;
        changed = false;
    }

    protected override void Awake() => info = GetComponentInParent<PlayerInfo>()!;

    protected override void OnCollisionEnter(Collision collision) => HandleContact(collision);

    protected override void OnCollisionStay(Collision collision) => HandleContact(collision);

    private void HandleContact(Collision collision)
    {
        PlayerRootScript? other = null;
        if (CharacterLayers.Contains(collision.transform.root.gameObject.layer))
        {
            other = collision.gameObject.GetComponent<RigidbodiesBodyUnit>()?.controller;
            info.pileSeparator.Touch(other);
            if (other is null && collision.transform.root.GetComponent<SnakeRobotController>() is { IsLying: true })
            {
                // Nobody can stand on a snake, but fighters can jump off one while it lies on something.
                info.TouchWall(Vector3.zero);
            }
            // Of other fighters, only dead ones who lie on the ground can be stood on, and only by the living, who would stumble over them otherwise.
            if (info.isNotAlive || other is not { info: { isNotAlive: true, areOnTheTerrained: true } })
            {
                return;
            }
        }
        var weapon = collision.rigidbody.Alive()?.GetComponent<WeaponArmer>();
        if (weapon is { IsLying: false })
        {
            // Perhaps only the fighter's own limbs hold the weapon up. If it counted as ground, both would rise for ever.
            return;
        }
        for (var i = 0; i < collision.contactCount; i++)
        {
            var contact = collision.GetContact(i);
            if (contact.normal.y >= MinGroundNormalY)
            {
                detectPos = contact.point;
                groundVelocity = collision.rigidbody == null ? Vector3.zero : collision.rigidbody.GetPointVelocity(contact.point);
                isFirm = collision.rigidbody is not { isKinematic: false };
                changed = true;
                return;
            }
            // Weapons and fighters are too light to jump off.
            if (contact.normal.y >= MinWallNormalY && weapon is null && other is null)
            {
                info.TouchWall(contact.normal);
            }
        }
    }
}
