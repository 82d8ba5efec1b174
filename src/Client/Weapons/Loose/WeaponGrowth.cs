using Client.Presentation;

namespace Client.Weapons;

/// <summary>
/// On a weapon that lies in the level: it grows where it appears and shrinks before it goes, instead of being there from one picture to the next.
/// Only what is drawn does so; its body has its full size all the time.
/// </summary>
public sealed class WeaponGrowth : ScriptBehaviour
{
    private const float Duration = 0.2f;

    /// <summary>What has no size at all has no direction either.</summary>
    private const float Least = 0.05f;

    /// <summary>Null where weapons lie until somebody takes them.</summary>
    private DestroyAfterTime? _life;

    /// <summary>Weapons of updates may be made of several, or of none.</summary>
    private (Transform Part, Vector3 Scale)[] _drawn = [];
    private float _age = Duration;
    private float _size = 1;

    /// <summary>It comes out of nothing, and not out of a hand.</summary>
    public void Begin()
    {
        _age = 0;
        Show();
    }

    protected override void Awake()
    {
        _life = GetComponent<DestroyAfterTime>();
        _drawn = [.. transform.Cast<Transform>().Where(static part => part.GetComponentInChildren<Collider>(true) == null)
            .Select(static part => (part, part.localScale))];
    }

    protected override void Update()
    {
        _age += Time.deltaTime;
        Show();
    }

    private void Show()
    {
        var size = Mathf.Clamp(Math.Min(_age, _life == null ? Duration : _life.time) / Duration, Least, 1);
        if (size != _size)
        {
            _size = size;
            foreach (var (part, scale) in _drawn)
            {
                part.localScale = scale * size;
            }
        }
    }
}
