using Client.Data;

namespace Client.Player;

/// <summary>Reddens the edges of the screen when the local player is hurt, more strongly the fewer hit points are left.</summary>
public sealed class PunchRedAlert : ScriptBehaviour
{
    private const int Pixels = 64;
    private const float Seconds = 0.45f;
    private const float Weakest = 0.3f;
    private const float Strongest = 0.9f;

    private static readonly Color s_red = new Color32(255, 59, 78, 255);

    private PlayerRootScript _fighter = null!;
    private SpriteRenderer? _veil;
    private Camera? _camera;
    private float _left;
    private float _strength;

    protected override void Start()
    {
        _fighter = GetComponentInParent<PlayerRootScript>()!;
        _fighter.health.Hurt += Show;
    }

    protected override void LateUpdate()
    {
        if (_veil == null || _left <= 0)
        {
            return;
        }
        _left -= Time.unscaledDeltaTime;
        _veil.enabled = _left > 0;
        _veil.color = s_red with { a = _strength * Math.Max(0, _left) / Seconds };
        // The camera zooms out when the same hit throws the fighter far away.
        var height = 2.05f * _camera!.orthographicSize;
        _veil.transform.localScale = new Vector3(height * _camera.aspect, height, 1);
    }

    protected override void OnDestroy()
    {
        if (_veil != null)
        {
            Destroy(_veil.sprite!.texture);
            Destroy(_veil.gameObject);
        }
    }

    private void Show(int lost)
    {
        if (lost <= 0 || !_fighter.IsLocal || DevConfig.MemoryOrCpuUseageTypeIsTie || Camera.main is not { orthographic: true } camera)
        {
            return;
        }
        _veil = _veil == null ? MakeVeil() : _veil;
        _veil.transform.SetParent(camera.transform, false);
        _veil.transform.localPosition = Vector3.forward;
        (_camera, _left) = (camera, Seconds);
        _strength = Mathf.Lerp(Strongest, Weakest, _fighter.health.hp / _fighter.health.fullHp);
    }

    private static SpriteRenderer MakeVeil()
    {
        var picture = new Texture2D(Pixels, Pixels);
        for (var y = 0; y < Pixels; y++)
        {
            for (var x = 0; x < Pixels; x++)
            {
                var place = new Vector2(x + 0.5f, y + 0.5f) * (2f / Pixels) - Vector2.one;
                picture.SetPixel(x, y, new Color(1, 1, 1, Mathf.Clamp01((place.magnitude - 0.65f) / 0.75f)));
            }
        }
        picture.Apply();
        var veil = new GameObject("Hurt").AddComponent<SpriteRenderer>();
        veil.sprite = Sprite.Create(picture, new Rect(0, 0, Pixels, Pixels), new Vector2(0.5f, 0.5f), Pixels);
        veil.sortingOrder = 1000;
        return veil;
    }
}
