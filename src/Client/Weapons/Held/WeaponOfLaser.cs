namespace Client.Weapons;

/// <summary>A gun with one ray that it uses for all its shots.</summary>
public sealed class WeaponOfLaser : ArmedForcesGun
{
    /// <summary>The muzzle flash stays while the weapon fires; otherwise it starts again with each shot.</summary>
    public bool isMuzzleEffectLoop = true;

    /// <summary>Seconds for which a lasting flash stays after the last shot.</summary>
    public float muzzleEffectDuration = 0.5f;

    /// <summary>The length of the visible ray for each unit of the real one.</summary>
    public float sss = 2;

    /// <summary>Seconds for which the ray of a shot is visible.</summary>
    public float beamDuration = 0.1f;

    private LaserRay? _ray;

    /// <summary>The visible ray, which stays at the muzzle.</summary>
    private Transform? _beam;
    private GameObject? _muzzleEffect;

    protected override void DoBullet(Vector3 position, Vector3 direction)
    {
        if (_ray == null)
        {
            return;
        }
        Launch(_ray, position, direction);
        if (_beam.Alive() is { } beam)
        {
            beam.gameObject.SetActive(true);
            beam.localScale = beam.localScale with { z = _ray.Length * sss };
        }
        if (_muzzleEffect != null)
        {
            if (!isMuzzleEffectLoop)
            {
                _muzzleEffect.SetActive(false);
            }
            _muzzleEffect.SetActive(true);
        }
    }

    protected override void Awake()
    {
        base.Awake();
        if (attackTransformFollower == null || armerAttackBlasticsSimulaterGameobject == null)
        {
            return;
        }
        var laser = Instantiate(armerAttackBlasticsSimulaterGameobject);
        _ray = laser.GetComponent<LaserRay>();
        if (laser.transform.childCount > 0)
        {
            _beam = laser.transform.GetChild(0);
            _beam.SetParent(attackTransformFollower, false);
            _beam.gameObject.SetActive(false);
        }
        if (effectLight != null)
        {
            _muzzleEffect = Instantiate(effectLight, attackTransformFollower);
            _muzzleEffect.SetActive(false);
        }
    }

    protected override void Update()
    {
        base.Update();
        if (timeForAttack > beamDuration)
        {
            _beam.Alive()?.gameObject.SetActive(false);
        }
        if (isMuzzleEffectLoop && timeForAttack > muzzleEffectDuration && _muzzleEffect != null)
        {
            _muzzleEffect.SetActive(false);
        }
    }

    protected override void OnDestroy()
    {
        if (_ray != null)
        {
            Destroy(_ray.gameObject);
        }
    }
}
