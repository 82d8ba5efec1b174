using Client.Presentation;

namespace Client.Weapons;

/// <summary>On a loose weapon: its visible parts grow when it appears and shrink before it disappears. The rigid body always has its full size.</summary>
public sealed class WeaponGrowth : ScriptBehaviour
{
    private const float Duration = 0.2f;

    /// <summary>The smallest scale: an object without any size has no direction either.</summary>
    private const float MinScale = 0.05f;

    /// <summary>Counts down until the weapon disappears. Null where weapons stay until they are picked up.</summary>
    private DestroyAfterTime? _lifetime;

    /// <summary>The visible parts. Weapons from updates may have several, or none.</summary>
    private (Transform Part, Vector3 Scale)[] _visibleParts = [];
    private float _age = Duration;
    private float _currentScale = 1;

    /// <summary>Called for weapons that appear out of nothing, not out of a hand.</summary>
    public void StartGrowing()
    {
        _age = 0;
        UpdateScale();
    }

    protected override void Awake()
    {
        _lifetime = GetComponent<DestroyAfterTime>();
        _visibleParts = [.. transform.Cast<Transform>().Where(static part => part.GetComponentInChildren<Collider>(true) == null)
            .Select(static part => (part, part.localScale))];
    }

    protected override void Update()
    {
        _age += Time.deltaTime;
        UpdateScale();
    }

    private void UpdateScale()
    {
        var size = Mathf.Clamp(Math.Min(_age, _lifetime == null ? Duration : _lifetime.time) / Duration, MinScale, 1);
        if (size != _currentScale)
        {
            _currentScale = size;
            foreach (var (part, scale) in _visibleParts)
            {
                part.localScale = scale * size;
            }
        }
    }
}
