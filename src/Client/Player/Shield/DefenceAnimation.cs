using Base;
using Client.Presentation;

namespace Client.Player;

/// <summary>Shows a shield: how it opens, stays up and closes, and the splinters at its end.</summary>
public sealed class DefenceAnimation : ScriptBehaviour
{
    private const float HitDuration = 0.2f;

    public GameObject? ani_start;
    public GameObject? ani_main;
    public GameObject? ani_end;
    public GameObject? part_broken;

    [NotCloned] public bool isBlocking;
    /// <summary>True while the effect of a hit on the shield is shown.</summary>
    [NotCloned] public bool isHiting;
    /// <summary>Seconds since the hit whose effect is being shown.</summary>
    [NotCloned] public float hitTime;

    private PlayerRootScript _fighter = null!;

    public void StartAni()
    {
        isBlocking = true;
        Show(ani_start);
        Follow();
    }

    public void PlayLoop()
    {
        if (isBlocking)
        {
            Show(ani_main);
        }
    }

    /// <summary>Shows the shield closing, while it still protects.</summary>
    public void PlayEnd()
    {
        if (isBlocking)
        {
            Show(ani_end);
        }
    }

    /// <summary>Hides the shield at once.</summary>
    public void EndAni()
    {
        isBlocking = isHiting = false;
        hitTime = 0;
        Show(null);
    }

    public void PlayHit()
    {
        hitTime = 0;
        isHiting = true;
    }

    public void PlayBroken()
    {
        if (GameObjectPool.Alloc(part_broken) is not { } splinters)
        {
            return;
        }
        splinters.transform.position = transform.position;
        splinters.SetActive(true);
        OneShotEffect.Restart(splinters.transform);
    }

    protected override void Awake()
    {
        _fighter = GetComponentInParent<PlayerRootScript>()!;
        Show(null);
    }

    protected override void LateUpdate()
    {
        if (isBlocking)
        {
            Follow();
        }
        if (isHiting && (hitTime += Time.deltaTime) > HitDuration)
        {
            isHiting = false;
            hitTime = 0;
        }
    }

    private void Follow()
    {
        transform.drawnRelativeTo = _fighter.hipRig.transform;
        transform.position = _fighter.hipRig.transform.position;
    }

    private void Show(GameObject? stage)
    {
        foreach (var each in new[] { ani_start, ani_main, ani_end })
        {
            if (each != null)
            {
                each.SetActive(ReferenceEquals(each, stage));
            }
        }
    }
}
