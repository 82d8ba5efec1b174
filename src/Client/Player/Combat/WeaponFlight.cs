using Client.Core;
using Client.Presentation;
using Client.Weapons;

namespace Client.Player;

/// <summary>Moves weapons that leave the hand: thrown, dropped or discarded ones.</summary>
internal static class WeaponFlight
{
    private const float ThrowSpeed = 35;
    private const float JumpSpeed = 25;

    public static void Throw(GameObject weapon, Vector3 position, Vector3 direction)
    {
        weapon.transform.SetPositionAndRotation(position, Quaternion.LookRotation(direction));
        if (weapon.GetComponent<Rigidbody>() is { } body)
        {
            body.maxAngularVelocity = 30;
            body.drag = 0.5f;
            // Sets the speed directly instead of applying a force: a weapon that is slow at first counts as harmless.
            body.velocity = direction.normalized * ThrowSpeed;
            body.AddTorque(Vector3.right * 10.01f, ForceMode.VelocityChange);
        }
    }

    /// <summary>The weapon jumps out of the hand and stays in the level.</summary>
    public static void Drop(GameObject weapon, Vector3 position, Vector3 rotation)
    {
        weapon.transform.SetPositionAndRotation(position, Quaternion.Euler(rotation));
        if (weapon.GetComponent<Rigidbody>() is { } body)
        {
            body.maxAngularVelocity = 100;
            body.AddForce(Vector3.up * JumpSpeed, ForceMode.VelocityChange);
            body.AddTorque(Vector3.right * 50, ForceMode.VelocityChange);
        }
    }

    /// <summary>Turns a held weapon into a useless object that falls through the level.</summary>
    public static void Discard(GameObject weapon)
    {
        weapon.SetActive(true);
        // Immediately, since in their first frame these components would look for the weapon's holder.
        Object.DestroyImmediate(weapon.GetComponent<ArmedForcesGun>());
        Object.DestroyImmediate(weapon.GetComponent<RigidbodiesBodyUnit>());
        Object.DestroyImmediate(weapon.GetComponent<PlayerStampingHit>());
        if (weapon.GetComponent<Rigidbody>() is { } body)
        {
            body.useGravity = true;
            body.constraints = RigidbodyConstraints.FreezePositionX;
            body.drag = body.angularDrag = 0;
            body.maxAngularVelocity = 100;
            body.AddTorque(Vector3.right * 20, ForceMode.VelocityChange);
        }
        foreach (var collider in weapon.GetComponentsInChildren<Collider>(true))
        {
            collider.enabled = false;
        }
        weapon.FetchComponent<DestroyAfterTime>().time = 10;
        weapon.FetchComponent<DestroyWhenSceneChanged>();
    }
}
