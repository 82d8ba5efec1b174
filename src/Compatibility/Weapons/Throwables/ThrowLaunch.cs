using Client.Core;
using Client.Presentation;

namespace Client.Weapons;

/// <summary>An object that flies straight on, spinning, until it touches something or its time is up. It does no damage.</summary>
public sealed class ThrowLaunch : ScriptBehaviour
{
    private const float Lifetime = 3;
    private const float Spin = 1000;

    /// <summary>Passed to the <see cref="ThrowCollider"/>, which doesn't show it.</summary>
    public GameObject? effeftHit;

    /// <summary>Units a second.</summary>
    public float speed = 0.1f;

    private Vector3 _forward;
    private float _angle;
    private bool _isLaunched;

    /// <summary>Throws the object from this position. Further calls do nothing.</summary>
    public GameObject Launch(int ownnerId, GameObject ownner, Vector3 position, Vector3 direction)
    {
        if (_isLaunched)
        {
            return gameObject;
        }
        _isLaunched = true;
        direction.x = 0;
        _forward = direction.normalized;
        transform.position = new Vector3(0, position.y, position.z);
        this.FetchComponent<DestroyAfterTime>().time = Lifetime;
        gameObject.AddComponent<ThrowCollider>().Init(ownnerId, ownner, effeftHit);
        return gameObject;
    }

    protected override void Update()
    {
        transform.position += _forward * (speed * Time.deltaTime);
        transform.rotation = Quaternion.Euler(_angle, 0, 0);
        _angle += Time.deltaTime * Spin;
    }
}
