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

    private BallisticSimulaterExtra? projectileInstanceRayCastForwardExtra;

    /// <summary>The picture of the ray; it stays at the muzzle while the ray itself looks for something to hit.</summary>
    private Transform? laserInstanceTransform;
    private GameObject? muzzleEffectInstanceGameObject;

    public void ChangeLaserLength(BallisticSimulaterExtra flight, RaycastHit hit)
    {
        Stretch(Vector3.Distance(attackTransformFollower!.position, hit.point));
        flight.enabled = false;
    }

    protected override void DoBullet(Vector3 position, Vector3 direction)
    {
        if (projectileInstanceRayCastForwardExtra is not { } ray || ray == null)
        {
            return;
        }
        ray.enabled = true;
        laserInstanceTransform?.gameObject.SetActive(true);
        Launch(ray, position, direction);
        Stretch(BallisticSimulater.MAX_DISTANCE);
        if (muzzleEffectInstanceGameObject != null)
        {
            if (!isMuzzleEffectLoop)
            {
                muzzleEffectInstanceGameObject.SetActive(false);
            }
            muzzleEffectInstanceGameObject.SetActive(true);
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
        projectileInstanceRayCastForwardExtra = made.GetComponent<BallisticSimulaterExtra>();
        projectileInstanceRayCastForwardExtra?.AddHitEvent(ChangeLaserLength);
        if (made.transform.childCount > 0)
        {
            laserInstanceTransform = made.transform.GetChild(0);
            laserInstanceTransform.SetParent(attackTransformFollower, false);
            laserInstanceTransform.gameObject.SetActive(false);
        }
        if (effectLight != null)
        {
            muzzleEffectInstanceGameObject = Instantiate(effectLight, attackTransformFollower);
            muzzleEffectInstanceGameObject.SetActive(false);
        }
    }

    protected override void Update()
    {
        base.Update();
        if (timeForAttack > beamDuration && projectileInstanceRayCastForwardExtra != null)
        {
            // Also when it has met nothing: it is needed again.
            projectileInstanceRayCastForwardExtra.enabled = false;
            laserInstanceTransform?.gameObject.SetActive(false);
        }
        if (isMuzzleEffectLoop && timeForAttack > muzzleEffectDuration && muzzleEffectInstanceGameObject != null)
        {
            muzzleEffectInstanceGameObject.SetActive(false);
        }
    }

    protected override void OnDestroy()
    {
        if (projectileInstanceRayCastForwardExtra != null)
        {
            Destroy(projectileInstanceRayCastForwardExtra.gameObject);
        }
    }

    private void Stretch(float length)
    {
        if (laserInstanceTransform != null)
        {
            var scale = laserInstanceTransform.localScale;
            laserInstanceTransform.localScale = new Vector3(scale.x, scale.y, length * sss);
        }
    }
}
