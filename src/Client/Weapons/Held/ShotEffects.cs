/*
 * Dresses up a shot with pooled objects: each method takes one from GameObjectPool, places it at
 * the weapon and activates it, or does nothing if the device is weak or the pool returns null.
 */
using Base;
using Client.Data;
using Client.Presentation;

namespace Client.Weapons;

/// <summary>The muzzle flash and the spent shell of a shot. Weak devices show neither.</summary>
internal static class ShotEffects
{
    private const float FlashSeconds = 1;
    private const float ShellSpeed = 6;
    private const float ShellForce = 500;

    public static void ShowMuzzleFlash(GameObject? template, Transform muzzle)
    {
        if (!DevConfig.MemoryOrCpuUseageTypeIsTie && GameObjectPool.Alloc(template) is { } flash)
        {
            flash.transform.SetParent(muzzle, false);
            flash.SetActive(true);
            // Alloc ran before this component existed, so a newly added one gets its OnAlloc call
            // by hand.
            if (flash.GetComponent<DestroyAfterTimeRecycleable2>() is not { } lifetime)
            {
                lifetime = flash.AddComponent<DestroyAfterTimeRecycleable2>();
                lifetime.OnAlloc();
            }
            // Most flashes have faded out by then.
            lifetime.time = FlashSeconds;
        }
    }

    public static void EjectShell(GameObject? template, Transform weapon)
    {
        if (DevConfig.MemoryOrCpuUseageTypeIsTie || Settings._QualityLevel == QualityLevel.Low || GameObjectPool.Alloc(template) is not { } shell)
        {
            return;
        }
        shell.transform.SetPositionAndRotation(weapon.position, weapon.rotation);
        shell.SetActive(true);
        if (shell.GetComponent<Rigidbody>() is { } body)
        {
            // Overwrites any speed left from the shell's last use. The force then acts for one
            // physics step, so the forward speed depends on the shell's mass.
            body.velocity = Vector3.up * ShellSpeed;
            body.AddForce(weapon.forward * ShellForce);
        }
    }
}
