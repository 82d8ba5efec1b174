namespace Client.Weapons;

/// <summary>A gun with one ray that it uses for all its shots.</summary>
public sealed class WeaponOfLaser : ArmedForcesGun
{
    /// <summary>The flash stays while it fires; else it comes anew with each shot.</summary>
    public bool isMuzzleEffectLoop = true;

    /// <summary>Seconds after the last shot.</summary>
    public float muzzleEffectDuration = 0.5f;

    /// <summary>How long the ray's picture is for each unit of its length.</summary>
    public float sss = 2;

    /// <summary>Seconds for which one sees the ray of a shot.</summary>
    public float beamDuration = 0.1f;

    private BallisticSimulaterExtra? _projectileInstanceRayCastForwardExtra;

    /// <summary>The picture of the ray; it stays at the muzzle while the ray itself looks for something to hit.</summary>
    private Transform? _laserInstanceTransform;
    private GameObject? _muzzleEffectInstanceGameObject;

    public void ChangeLaserLength(BallisticSimulaterExtra flight, RaycastHit hit)
    {
        Stretch(Vector3.Distance(attackTransformFollower!.position, hit.point));
        flight.enabled = false;
    }

    protected override void DoBullet(Vector3 position, Vector3 direction)
    {
        if (_projectileInstanceRayCastForwardExtra is not { } ray || ray == null)
        {
            return;
        }
        ray.enabled = true;
        _laserInstanceTransform?.gameObject.SetActive(true);
        Launch(ray, position, direction);
        Stretch(BallisticSimulater.MAX_DISTANCE);
        if (_muzzleEffectInstanceGameObject != null)
        {
            if (!isMuzzleEffectLoop)
            {
                _muzzleEffectInstanceGameObject.SetActive(false);
            }
            _muzzleEffectInstanceGameObject.SetActive(true);
        }
    }

    protected override void Awake()
    {
        base.Awake();
        if (attackTransformFollower == null || armerAttackBlasticsSimulaterGameobject == null)
        {
            return;
        }
        var made = Instantiate(armerAttackBlasticsSimulaterGameobject);
        _projectileInstanceRayCastForwardExtra = made.GetComponent<BallisticSimulaterExtra>();
        _projectileInstanceRayCastForwardExtra?.AddHitEvent(ChangeLaserLength);
        if (made.transform.childCount > 0)
        {
            _laserInstanceTransform = made.transform.GetChild(0);
            _laserInstanceTransform.SetParent(attackTransformFollower, false);
            _laserInstanceTransform.gameObject.SetActive(false);
        }
        if (effectLight != null)
        {
            _muzzleEffectInstanceGameObject = Instantiate(effectLight, attackTransformFollower);
            _muzzleEffectInstanceGameObject.SetActive(false);
        }
    }

    protected override void Update()
    {
        base.Update();
        if (timeForAttack > beamDuration && _projectileInstanceRayCastForwardExtra != null)
        {
            // Also when it has met nothing: it is needed again.
            _projectileInstanceRayCastForwardExtra.enabled = false;
            _laserInstanceTransform?.gameObject.SetActive(false);
        }
        if (isMuzzleEffectLoop && timeForAttack > muzzleEffectDuration && _muzzleEffectInstanceGameObject != null)
        {
            _muzzleEffectInstanceGameObject.SetActive(false);
        }
    }

    protected override void OnDestroy()
    {
        if (_projectileInstanceRayCastForwardExtra != null)
        {
            Destroy(_projectileInstanceRayCastForwardExtra.gameObject);
        }
    }

    private void Stretch(float length)
    {
        if (_laserInstanceTransform != null)
        {
            var scale = _laserInstanceTransform.localScale;
            _laserInstanceTransform.localScale = new Vector3(scale.x, scale.y, length * sss);
        }
    }
}
