using Client.Presentation;

namespace Client.Weapons;

/// <summary>A projectile whose body tumbles on after the impact, like a bomb: for ten seconds, unless the body's template sets another time.</summary>
public sealed class BallisticSimulaterShot : BallisticSimulater
{
    /// <summary>The template of this body, and the model that it gets.</summary>
    public GameObject? parentNodeTransform;
    public Transform? modelTransform;

    /// <summary>The part of its speed that the body keeps, along the level.</summary>
    public float forceRatio = 1;

    protected override void SpawnImpact()
    {
        if (modelTransform != null && OneShotEffect.Show(parentNodeTransform, transform.position, transform.rotation, seconds: 10) is { } effect)
        {
            ImpactSpawner.SetDamager(effect, this);
            var model = Instantiate(modelTransform, effect.transform);
            model.localPosition = Vector3.zero;
            model.gameObject.SetActive(true);
            effect.GetComponent<Rigidbody>()?.AddForce(new Vector3(0, 0, transform.forward.z * _params.speed * forceRatio), ForceMode.VelocityChange);
        }
        base.SpawnImpact();
    }
}
