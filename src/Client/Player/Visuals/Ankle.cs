using System.Collections;
using Client.Data;

namespace Client.Player;

/// <summary>
/// On a shoe: turns it at the ankle to keep it on the ground. Physics treats a lower leg as one piece with a round end, so that the toes of a leaning leg would
/// be below the ground.
/// </summary>
public sealed class Ankle : ScriptBehaviour
{
    /// <summary>The distance from the joint down to the sole.</summary>
    private const float Sole = 0.1f;

    /// <summary>The distance from the joint to where the toes touch the ground.</summary>
    private const float Toes = 0.155f;

    /// <summary>How far toes can be turned up and down, in degrees. When a lower leg leans further forward, as in a squat, the heel rises.</summary>
    private const float MaxToesUp = 50;
    private const float MaxToesDown = 35;

    /// <summary>How far above and below the joint the ground is searched.</summary>
    private const float Above = 0.25f;
    private const float Below = 0.3f;

    /// <summary>Degrees a second: a foot that leaves the ground doesn't snap back.</summary>
    private const float Speed = 500;

    private Vector3 _restPosition;
    private float _bend;

    protected override void Awake() => _restPosition = transform.localPosition;

    protected override void OnEnable() => StartCoroutine(UpdateAfterPhysicsSteps());

    private IEnumerator UpdateAfterPhysicsSteps()
    {
        var nextPhysicsStep = new WaitForFixedUpdate();
        // Skin parts are attached to their wearer only after they have been created.
        yield return nextPhysicsStep;
        // Figures in menus stand on nothing.
        if (GetComponentInParent<PlayerRootScript>() is null)
        {
            yield break;
        }
        transform.isSmoothed = true;
        while (true)
        {
            UpdateFoot(transform.parent!);
            yield return nextPhysicsStep;
        }
    }

    private void UpdateFoot(Transform leg)
    {
        var turn = leg.rotation;
        var joint = leg.position + turn * _restPosition;
        var (backwardLean, clearance, strength) = (0f, Toes, 0f);
        if (Physics.RaycastLastStep(new Ray(joint + Vector3.up * Above, Vector3.down), out var ground, Above + Below, ConstLayers.Solid))
        {
            var (up, ahead) = (Vector3.Dot(turn * Vector3.up, ground.normal), Vector3.Dot(turn * Vector3.forward, ground.normal));
            backwardLean = MathF.Atan2(ahead, up) * Mathf.Rad2Deg;
            clearance = Vector3.Dot(joint - ground.point, ground.normal) - Sole;
            // Soles that point upwards don't touch the ground.
            strength = Math.Clamp(1.5f + 2 * up, 0, 1);
        }
        var freeAngle = MathF.Asin(Math.Clamp(clearance / Toes, 0, 1)) * Mathf.Rad2Deg;
        var wanted = backwardLean < 0 ? Math.Clamp(-backwardLean - freeAngle, 0, MaxToesUp) : -Math.Clamp(backwardLean - freeAngle, 0, MaxToesDown);
        _bend = Mathf.MoveTowards(_bend, strength * wanted, Speed * Time.deltaTime);
        var toeDepth = Math.Max(0, MathF.Sin(-(backwardLean + _bend) * Mathf.Deg2Rad) * Toes);
        transform.localRotation = Quaternion.AngleAxis(-_bend, Vector3.right);
        transform.localPosition = _restPosition + Quaternion.Inverse(turn) * Vector3.up * (strength * Math.Max(0, toeDepth - clearance));
    }
}
