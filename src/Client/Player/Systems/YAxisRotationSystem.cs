namespace CharacterLoop.Systems;

/// <summary>Turns the hip to the side to which the character looks.</summary>
public sealed class YAxisRotationSystem : CharacterSystem
{
    protected override void Run(Entity entity, float dt)
    {
        var hip = entity.controller.hipRig;
        // The point that should be behind the character, in the hip's coordinates.
        var behind = Quaternion.Inverse(hip.transform.rotation) * (entity.controller.isLookRightNow ? Vector3.forward : Vector3.back) * 10;
        var x = behind.x;
        if (Math.Abs(x) < 0.05f && behind.z > 0)
        {
            // If the character faces exactly backwards, the torque would be 0 and they would never turn: this picks a side.
            x = -0.3f;
        }
        hip.AddTorque(Vector3.up * (-x * 200), ForceMode.Acceleration);
    }
}
